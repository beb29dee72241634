import type { MerchantRecord } from './merchant'
import type { ProductRecord } from './product'

/** A change of one option in the cart. The backend requires one with each cart. */
export interface CartSyncAction {
  action: 'addProduct' | 'removeProduct' | 'incrementQuantity' | 'decrementQuantity'
  product_id: string
  option_id: string
  /** Units in the cart after the change. */
  quantity: number
}

/** A line of the cart, in the form in which the cart is sent to the backend. */
export interface CartSyncItem {
  product_id: string
  option_id: string
  /** Units in the cart. */
  quantity: number
  /** The chosen add-ons. */
  product_modifiers: ModifierChoice[]
}

/** An add-on that the shopper has chosen, like an engraving. */
export interface ModifierChoice {
  /** The add-on's id. If the key contains "_", only the part before "_" is the id. */
  key: string
  title?: string
  /** In dollars, for one unit of the product. */
  fee?: number
}

/** A line of a cart that comes from the backend, with its product. */
export interface RemoteCartItem {
  product?: ProductRecord
  option_id: string
  quantity: number
  /** The chosen add-ons. */
  product_modifiers?: ModifierChoice[]
  /** The store has none left. */
  out_of_stock?: boolean
  /** The store has fewer than `quantity`. */
  partially_in_stock?: boolean
}

/** The shopper's cart, as one store could sell it: with the store's own prices and stock. */
export interface CartAtStore {
  merchant: MerchantRecord
  items: RemoteCartItem[]
}
