import type { ProductRecord } from '../client/records/product'
import { ElementHost } from '../view/element-host'

interface ProductTileProps {
  product: ProductRecord
  storeUrl?: string
}

/** A product in a grid, which draws and runs itself. */
export function ProductTile({ product, storeUrl }: ProductTileProps) {
  const productUrl = productAddress(storeUrl, product.id)
  return <ElementHost name="pm-elements.product-item" inputs={{ product, productUrl }} />
}

/** Where a product has its page on the merchant's site. */
export function productAddress(storeUrl: string | undefined, id: string): string | undefined {
  if (!storeUrl) return undefined
  try {
    const address = new URL(storeUrl)
    address.searchParams.set('product-id', id)
    return address.href
  } catch {
    return undefined
  }
}
