import type { ComponentType } from 'preact'
import { element } from '../define-element'
import type { ProductItem } from './product-item'

/** A product in a grid: drawn by `ProductItem`, which may be still to come. */
export function tileOf(view: ComponentType<ProductItem['props']>) {
  return element({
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
