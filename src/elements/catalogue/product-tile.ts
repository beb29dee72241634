import { ProductItem } from './product-item'
import { productTileElementSpec } from './product-tile-element'

/** The product tile alone, for pages that need no other element of the catalogue. */
export const PRODUCT_TILE_ELEMENT = productTileElementSpec(ProductItem)
