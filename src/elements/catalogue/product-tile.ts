import { ProductItem } from './product-item'
import { productTileElementSpec } from './product-tile-element'

/**
 * The custom element for a product tile. Pages that need no other element for products import only this file.
 */
export const PRODUCT_TILE_ELEMENT = productTileElementSpec(ProductItem)
