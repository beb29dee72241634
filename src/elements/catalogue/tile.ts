import { element } from '../define-element'
import { ProductItem } from './product-item'

/** A product in a grid, for pages that show no more of the catalogue. */
export const TILE = element({
  name: 'pm-elements.product-item',
  view: ProductItem,
  inputs: ['product', 'productUrl', 'styleGuide', 'productItemDisplayConfig'],
})
