import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import type { ProductRecord } from '../client/records/product'
import type { ClubScreens } from '../clubs/club-host'
import type { AnyCustomerService } from '../shopper/base-customer-service'
import type { CardActions } from '../shopper/checkout/address-and-card-lists'
import type { Router } from '../view/router'
import type { ConfirmedOrder } from './checkout/checkout-flow'

/** The screens from the cart to an order, with the same names in the phone app and on merchants' sites. */
export interface OrderScreens extends ClubScreens {
  /** The cart, in spite of this name. The checkout is `paymentForm`. */
  checkout: object
  paymentForm: object
  /** The payment, with the list of the shopper's addresses open over it. */
  addressForm: object
  /** The payment, with the list of the shopper's cards open over it. */
  creditCardForm: object
  confirmation: { order?: ConfirmedOrder }
}

/** The screens that show the payment form, with or without the list of addresses or cards over it. */
export const PAYMENT_SCREENS = ['paymentForm', 'addressForm', 'creditCardForm'] as const

/**
 * The page that shows the screens of the cart and the checkout: the cart's page on a merchant's site, or the
 * phone app. This interface has what these two pages do in different ways.
 */
export interface CartHost {
  readonly customerService: AnyCustomerService
  readonly cardActions: CardActions
  /**
   * The page's router, which opens its screens. `current` may also be a screen that has nothing to do with an
   * order.
   */
  readonly router: Pick<Router<OrderScreens>, 'go'> & { readonly current?: { name: string } }
  /** The address of the page from which the shopper came. The backend gets it with each order. */
  readonly sourceURL: string
  /**
   * Asks the shopper to sign in. The returned promise may resolve while the sign-in is still open.
   *
   * `goOn` opens the screen that needs the sign-in. The phone app calls `goOn` at once: its router shows the
   * sign-in to guests first. On a merchant's site, the caller of `askToSignIn` itself runs `goOn` after
   * the sign-in.
   */
  askToSignIn(goOn: () => Promise<unknown>): Promise<unknown>
  /** Whether the page's header has a back button on every screen. The screens' footers then need none. */
  readonly hasBackButton?: boolean
  /** Whether the page is still finding out who is signed in. */
  readonly isIdentifyingShopper?: boolean
  /** Opens a product's page. Missing if products have no page of their own. */
  openProduct?(product: ProductRecord): void
  /**
   * Lets the shopper order the same products from another store. Missing unless the app has several stores.
   */
  readonly changeStore?: () => void
  /** Lets the shopper recommend the shop to friends. Missing if this device can't share anything. */
  readonly recommendShop?: () => void
  /** Loads the shopper's data again: their credit at this store, and whether they are still signed in. */
  reloadShopper(merchantId: string): void
  /** Leads back to the shop. */
  returnToShop(): void
  /**
   * Tells the merchant's page, if there is one, that the shopper goes to the cart (`goToCheckout`) or to the
   * payment.
   */
  notifySiteOfNavigation(way: 'goToCheckout' | 'goToPayment'): void
  notifySiteOfSale(order: ConfirmedOrder): void
  notifySiteOfSubscription(sale: SubscriptionSuccessData): void
}
