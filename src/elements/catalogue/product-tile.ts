import { ProductItem } from './product-item'
import { productTileElementSpec } from './product-tile-element'

/** The custom element of a product tile, for pages that need no other element of this folder. */
export const PRODUCT_TILE_SPEC = productTileElementSpec(ProductItem)
