import type { MerchantRecord } from './merchant'
import type { ProductRecord } from './product'

/** What the shopper did to the cart just now. */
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

/** A line of a stored cart, with the product it is about. */
export interface RemoteCartItem {
  product?: ProductRecord
  option_id: string
  quantity: number
  product_modifiers?: ModifierChoice[]
  out_of_stock?: boolean
  partially_in_stock?: boolean
}

/** The same cart at one store. */
export interface CheckoutOption {
  merchant: MerchantRecord
  items: RemoteCartItem[]
}
