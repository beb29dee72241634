import type { ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import type { DispatchAction } from './remote-functions'

/**
 * The cart's content, as the cart's page sends it to the merchant's page and to our other frames there. Empty
 * if there is no cart yet.
 */
export interface CartContent {
  /** The products in the cart. The `option` of a product is the size, vintage or pack that was chosen. */
  products?: ProductRecord[]
  sub_total?: number
  /** How the order reaches the shopper, like "delivery". */
  offer_type?: OfferType
  /** The store to which the cart belongs, even while the cart is empty. */
  merchant_id?: string
}

/** What the merchant's page and our other frames can ask the cart's page to do. */
export type CartAction =
  /**
   * With `isLoaded`, the answer waits a few seconds for the shopper's stored cart, if it is loading.
   * `waitingChanges` are actions that the asking window performs after the answer. If the shopper leaves the page
   * before the cart has started, the merchant's page keeps this request, and the next page's cart performs them.
   */
  | DispatchAction<'GET_CART_CONTENT', { isLoaded?: true; waitingChanges?: unknown[] }>
  | DispatchAction<'GO_TO_CHECKOUT', Record<string, never>>
  /** `ADD_OR_REMOVE` removes the product if the quantity is 0 or missing. */
  | DispatchAction<'ADD_TO_CART' | 'ADD_OR_REMOVE', AddToCartRequest>
  | DispatchAction<'REMOVE_FROM_CART', ProductRecord>
  /** The parameter is the coupon's name. */
  | DispatchAction<'USE_COUPON', string>
  /** The parameter is the id of the store to which the cart belongs from now on. */
  | DispatchAction<'SET_MERCHANT', string>

export interface AddToCartRequest {
  /** The product with its chosen `option`. */
  product: ProductRecord
  /** Replaces the quantity that is already in the cart. */
  quantity?: number
}

/** Why a product was not added to the cart. */
export interface CartRefusal {
  error: { name: string; message: string }
  /** The request that was refused. */
  params: AddToCartRequest
  /** The same as `error.name`, because merchants' own code reads the name from here. */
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
  /** How the wine reaches the shopper, like "delivery". */
  offer_type?: OfferType
  delivery_fee?: number | string
  shipping_fee?: number | string
  total_amount?: number | string
}
