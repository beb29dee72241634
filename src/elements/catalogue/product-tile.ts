import { ProductItem } from './product-item'
import { productTileElementSpec } from './product-tile-element'

/** This element has a file of its own, for pages that need no other element for products. */
export const PRODUCT_TILE_ELEMENT = productTileElementSpec(ProductItem)
