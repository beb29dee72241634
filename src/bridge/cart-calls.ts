import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import type { DispatchAction } from './remote-functions'

/**
 * The cart's content, as the window that owns the cart sends it to all others. If there is no cart yet, this
 * is an empty record.
 */
export interface CartContent {
  /** A line for each chosen option: the product with its `option`, `quantity` and `price`. */
  products?: ProductRecord[]
  sub_total?: number
  /** How the order reaches the shopper, like "delivery". */
  offer_type?: OfferType
  /** The cart's store, which is known even while the cart is empty. */
  merchant_id?: string
}

/** Requests to the window that owns the cart. A request's quantity replaces the quantity in the cart. */
export type CartAction =
  /** With `isLoaded` the answer waits until the shopper's stored cart has loaded. */
  | DispatchAction<'GET_CART_CONTENT', { isLoaded?: true }>
  | DispatchAction<'GO_TO_CHECKOUT', Record<string, never>>
  /** `ADD_OR_REMOVE` removes a product that is already in the cart. */
  | DispatchAction<'ADD_TO_CART' | 'ADD_OR_REMOVE', AddToCartRequest>
  | DispatchAction<'REMOVE_FROM_CART', ProductRecord>
  /** The parameter is the coupon's name. */
  | DispatchAction<'USE_COUPON', string>
  /** The parameter is the id of the store to which the cart belongs from now on. */
  | DispatchAction<'SET_MERCHANT', string>

export interface AddToCartRequest {
  /** The product with its chosen `option`. */
  product: ProductRecord
  quantity?: number
}

/** Why a product was not added to the cart. */
export interface CartRefusal {
  error: { name: string; message: string }
  /** The request that was refused. */
  params: AddToCartRequest
  /** The same as `error.name`, or "error" for an error without a name. Merchants' own code reads it here. */
  errorType: 'OutOfStockError' | 'MultipleMerchantsError' | 'Error' | 'error' | (string & {})
}

/** What the merchant's page learns about a placed order. */
export interface TransactionSuccessData {
  /** The products that were ordered. */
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
