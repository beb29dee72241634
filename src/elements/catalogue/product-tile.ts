import { ProductItem } from './product-item'
import { productTileElement } from './product-tile-element'

/** For pages that show no more of the catalogue. */
export const PRODUCT_TILE = productTileElement(ProductItem)
