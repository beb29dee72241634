import type { SubscriptionSuccessData, TransactionSuccessData } from '../bridge/cart-calls'
import type { ProductRecord } from '../client/records/product'
import type { ClubStates } from '../clubs/club-host'
import type { PaymentActions } from '../shopper/checkout/address-and-card-lists'
import type { Customers } from '../shopper/customer-holder'
import type { States } from '../view/states'
import type { ConfirmedOrder } from './checkout/checkout-shell'

/** From the cart to an order, under the same names on every page that leads there. */
export interface OrderStates extends ClubStates {
  checkout: object
  paymentForm: object
  /** The payment, with the shopper's addresses or her cards open over it. */
  addressForm: object
  creditCardForm: object
  confirmation: { order?: ConfirmedOrder }
}

/** The payment, also with something open over it. */
export const PAYMENT = ['paymentForm', 'addressForm', 'creditCardForm'] as const

/** What differs between the cart on a merchant's page and the phone app. */
export interface CartHost {
  readonly customers: Customers
  readonly payments: PaymentActions
  /** The page may have others, too. */
  readonly states: Pick<States<OrderStates>, 'go'> & { readonly current?: { name: string } }
  /** Where orders come from, for the store's books. */
  readonly sourceURL: string
  /**
   * Resolves once she has signed in, or at once where she is only shown the way. `goal` leads to what
   * she needs that for: where a guest on that way is asked by itself, that will do.
   */
  signIn(goal: () => Promise<unknown>): Promise<unknown>
  /** The page's own header leads back from every screen: no footer has to. */
  readonly headerLeadsBack?: boolean
  /** It is not known yet whose cart this is. */
  readonly isStarting?: boolean
  /** Where products have a page. */
  openProduct?(product: ProductRecord): void
  /** Where she may order the same from another of the app's stores. */
  readonly changeStore?: () => void
  /** Where she can tell her friends of an order. */
  readonly shareOrder?: () => void
  /** Has her data asked for again: what she has at a store, and whether she still is signed in. */
  reloadShopper(merchantId: string): void
  /** Back to the shop. */
  returnToShop(): void
  /** For whoever has placed the cart on a page of theirs. */
  notifySite(way: 'goToCheckout' | 'goToPayment'): void
  notifySiteOfSale(sale: TransactionSuccessData): void
  notifySiteOfSubscription(sale: SubscriptionSuccessData): void
}
