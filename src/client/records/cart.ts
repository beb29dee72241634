import type { MerchantRecord } from './merchant'
import type { ProductRecord } from './product'

/** The shopper's last change of the cart. */
export interface CartSyncAction {
  action: 'addProduct' | 'removeProduct' | 'incrementQuantity' | 'decrementQuantity'
  product_id: string
  option_id: string
  /** Units in the cart after the change. */
  quantity: number
}

/** A line of the cart as the backend keeps it. */
export interface CartSyncItem {
  product_id: string
  option_id: string
  quantity: number
  product_modifiers: ModifierChoice[]
}

/** A chosen add-on. The id is the part of `key` before its first "_". */
export interface ModifierChoice {
  key: string
  title?: string
  fee?: number
}

/** A line of a stored cart, with its product. */
export interface RemoteCartItem {
  product?: ProductRecord
  option_id: string
  quantity: number
  product_modifiers?: ModifierChoice[]
  out_of_stock?: boolean
  partially_in_stock?: boolean
}

/** What the shopper's cart would be at another store, or at the current one. */
export interface CheckoutOption {
  merchant: MerchantRecord
  items: RemoteCartItem[]
}
