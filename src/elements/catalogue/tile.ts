import { ProductItem } from './product-item'
import { tileOf } from './tile-of'

/** For pages that show no more of the catalogue. */
export const TILE = tileOf(ProductItem)
