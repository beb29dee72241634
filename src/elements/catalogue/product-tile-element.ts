import type { ComponentType } from 'preact'
import { checkedElementSpec } from '../define-element'
import type { ProductItem } from './product-item'

/** Describes the custom element of a product tile. `view` is `ProductItem`, or a `lazyView` that loads it. */
export function productTileElementSpec(view: ComponentType<ProductItem['props']>) {
  return checkedElementSpec({
    name: 'pm-elements.product-item',
    view,
    inputs: ['product', 'productUrl', 'styleGuide', 'productItemDisplayConfig'],
    defaults: {
      productItemDisplayConfig: {
        showQuantityControl: true,
        showProductItemCart: true,
        showFavorite: true,
      },
    },
  })
}
