import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import type { DispatchAction } from './remote-functions'

/** The cart as its owner sends it to every other view; an empty record when there is no cart. */
export interface CartContent {
  /** A line for each chosen option: the product with its `option`, `quantity` and `price`. */
  products?: ProductRecord[]
  sub_total?: number
  offer_type?: OfferType
  /** The store that it is for, also while it is empty. */
  merchant_id?: string
}

/** What a view may ask of the cart's owner. Quantities are new totals, not differences. */
export type CartAction =
  /** At once, or only when what the shopper left in it has come. */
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

/** Why the owner did not add a product. */
export interface CartRefusal {
  error: { name: string; message: string }
  params: CartRequest
  /** The error's name, by which other windows judge it. */
  errorType: 'OutOfStockError' | 'MultipleMerchantsError' | 'Error' | 'error' | (string & {})
}

/** A placed order, as the merchant's page hears of it. */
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

/** A new wine club subscription, as the merchant's page hears of it. */
export interface SubscriptionSuccessData {
  subscription_name?: string
  plan_name?: string
  plan_description?: string
  offer_type?: OfferType
  delivery_fee?: number | string
  shipping_fee?: number | string
  total_amount?: number | string
}
