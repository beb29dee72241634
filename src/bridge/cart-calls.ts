import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import type { DispatchAction } from './remote-functions'

/** The cart as the window that owns it sends it to all others. An empty record if there is no cart. */
export interface CartContent {
  /** A line for each chosen option: the product with its `option`, `quantity` and `price`. */
  products?: ProductRecord[]
  sub_total?: number
  offer_type?: OfferType
  /** The cart's store, which is known even while the cart is empty. */
  merchant_id?: string
}

/** Requests to the window that owns the cart. A quantity replaces the one in the cart. */
export type CartAction =
  /** With `isLoaded` the answer waits until the shopper's stored cart has loaded. */
  | DispatchAction<'GET_CART_CONTENT', { isLoaded?: true }>
  | DispatchAction<'GO_TO_CHECKOUT', Record<string, never>>
  | DispatchAction<'ADD_TO_CART' | 'ADD_OR_REMOVE', CartRequest>
  | DispatchAction<'REMOVE_FROM_CART', ProductRecord>
  /** The coupon's name. */
  | DispatchAction<'USE_COUPON', string>
  | DispatchAction<'SET_MERCHANT', string>

export interface CartRequest {
  product: ProductRecord
  quantity?: number
}

/** Why a product was not added to the cart. */
export interface CartRefusal {
  error: { name: string; message: string }
  params: CartRequest
  /** The error's name, by which other windows tell errors apart. */
  errorType: 'OutOfStockError' | 'MultipleMerchantsError' | 'Error' | 'error' | (string & {})
}

/** What the merchant's page learns about a placed order. */
export interface TransactionSuccessData {
  cartContent: ProductRecord[]
  customer: {
    name?: string
    address: string
    deliveryNote?: string
    phone: string
    email?: string
    id?: string
  }
  transactionData: {
    transactionId?: string
    promoCode?: string
    discountAmount?: number
    subtotalAmount?: number
    originalSubtotalAmount?: number
    storeCreditEarned?: number
    storeCreditUsed?: number
    taxAmount?: number
    tipAmount?: number
    totalAmount?: number
    orderId: string
    type?: string
  }
}

/** What the merchant's page learns about a new wine club subscription. */
export interface SubscriptionSuccessData {
  subscription_name?: string
  plan_name?: string
  plan_description?: string
  offer_type?: OfferType
  delivery_fee?: number | string
  shipping_fee?: number | string
  total_amount?: number | string
}
