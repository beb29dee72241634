import type { SubscriptionSuccessData, TransactionSuccessData } from '../bridge/cart-calls'
import type { ProductRecord } from '../client/records/product'
import type { ClubStates } from '../clubs/club-host'
import type { PaymentActions } from '../shopper/checkout/address-and-card-lists'
import type { Customers } from '../shopper/customer-holder'
import type { States } from '../view/states'
import type { ConfirmedOrder } from './checkout/checkout-shell'

/** The screens from the cart to an order, with the same names in the phone app and on merchants' sites. */
export interface OrderStates extends ClubStates {
  checkout: object
  paymentForm: object
  /** The payment, with the list of the shopper's addresses open over it. */
  addressForm: object
  /** The payment, with the list of the shopper's cards open over it. */
  creditCardForm: object
  confirmation: { order?: ConfirmedOrder }
}

/** The states that show the payment, with or without a list over it. */
export const PAYMENT = ['paymentForm', 'addressForm', 'creditCardForm'] as const

/** What the cart's page on a merchant's site and the phone app do in different ways. */
export interface CartHost {
  readonly customers: Customers
  readonly payments: PaymentActions
  /** The page may have other states, too. */
  readonly states: Pick<States<OrderStates>, 'go'> & { readonly current?: { name: string } }
  /** The address of the page from which the shopper came, sent with each bill and order. */
  readonly sourceURL: string
  /**
   * Asks the shopper to sign in. May resolve before she has. `goOn` leads to the screen for which she has
   * to sign in: where that screen itself sends guests to the sign-in, it is enough to call `goOn`.
   */
  signIn(goOn: () => Promise<unknown>): Promise<unknown>
  /** The page's header has a back button on every screen: footers need none. */
  readonly headerLeadsBack?: boolean
  /** It is not known yet whether somebody is signed in. */
  readonly isStarting?: boolean
  /** Only where products have a page of their own. */
  openProduct?(product: ProductRecord): void
  /** Only in an app with several stores: lets the shopper order the same products from another one. */
  readonly changeStore?: () => void
  /** Only where the shopper can share an order with friends. */
  readonly shareOrder?: () => void
  /** Loads the shopper's data again: her credit at this store, and whether she is still signed in. */
  reloadShopper(merchantId: string): void
  /** Leads back to the shop. */
  returnToShop(): void
  /** Tells the merchant's page, if there is one, where the shopper goes. */
  notifySite(way: 'goToCheckout' | 'goToPayment'): void
  notifySiteOfSale(sale: TransactionSuccessData): void
  notifySiteOfSubscription(sale: SubscriptionSuccessData): void
}
