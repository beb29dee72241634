import { Component } from 'preact'
import type { ProductRecord } from '../client/records/product'
import { productPageUrl } from '../tools/store-page-url'
import { ElementHost } from '../view/element-host'

interface ProductTileProps {
  product: ProductRecord
  storeUrl?: string
}

/** A product as a tile. Its custom element draws itself, so this view around it needn't be drawn again. */
export class ProductTile extends Component<ProductTileProps> {
  override shouldComponentUpdate({ product, storeUrl }: ProductTileProps) {
    return product !== this.props.product || storeUrl !== this.props.storeUrl
  }

  override render({ product, storeUrl }: ProductTileProps) {
    const productUrl = productPageUrl(storeUrl, product.id)
    return <ElementHost name="pm-elements.product-item" inputs={{ product, productUrl }} />
  }
}
