import type { ComponentType } from 'preact'
import { elementSpec } from '../define-element'
import type { ProductItem } from './product-item'

/** A product in a grid: drawn by `ProductItem`, which may be still to come. */
export function productTileElement(view: ComponentType<ProductItem['props']>) {
  return elementSpec({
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
