import { ProductItem } from './product-item'
import { productTileElement } from './product-tile-element'

/** The product tile alone, for pages that need no other element of the catalogue. */
export const PRODUCT_TILE = productTileElement(ProductItem)
