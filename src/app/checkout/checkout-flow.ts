import type { MerchantRecord } from '../../client/records/merchant'
import type { PlacedOrderAnswer, ShippingOption } from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import type { AnyCustomerService, CurrentCustomer } from '../../shopper/base-customer-service'
import type { CardActions } from '../../shopper/checkout/address-and-card-lists'
import type { SchedulerOptions } from '../../shopper/checkout/order-scheduler'
import type { WarningChoice } from '../../shopper/checkout/payment-warning'

/** What a checkout needs from the page around it: the cart, the shopper, and the ways to other screens. */
export interface CheckoutFlow {
  /**
   * The shopper's cart. A change of the offer type, like pick-up instead of delivery, replaces this object,
   * so never keep it in a field.
   */
  readonly sdkCart: Cart
  /**
   * Settles once the stored cart has been merged into `sdkCart`, or after a timeout. Missing if the stored
   * cart isn't loading.
   *
   * If the shopper has ordered in another tab, the ordered bottles are taken out of `sdkCart` only after that.
   * Otherwise the stored cart could bring them back.
   */
  readonly pendingCartLoad?: Promise<unknown>
  readonly customerService: AnyCustomerService
  /** Adds cards to the shopper's account: typed, read by the camera, or from the phone's wallet. */
  readonly cardActions?: CardActions
  /** The address of the page from which the shopper came. The backend gets it with each order. */
  readonly sourceURL: string
  /** A promo code that the shopper has typed, but not applied yet. */
  temp_promo_code: string
  /** The way of shipping that the shopper chose last. */
  shippingOption?: ShippingOption

  getMerchant(id: string): Promise<MerchantRecord>
  setOfferType(type: OfferType): void
  /** Remembers the offer type for the next visit. */
  rememberOfferType(type: OfferType): void
  /** Leads back to the cart, in spite of this name: the cart's screen is called `checkout`. */
  goToCheckout(): void
  /**
   * Whether bottles have come into the cart since the shopper went on to pay, for example from another window
   * or from the cart in their account. The shopper has not seen these bottles yet.
   */
  readonly hasUnseenItems?: boolean
  /** Leads back to the cart, so that the shopper looks at the new bottles before paying for them. */
  showUnseenItems?(): void
  /**
   * Loads the shopper's data again. To be called if some of it is missing, or if the backend may have signed
   * the shopper out.
   */
  reloadShopper(): void
  /**
   * Loads the profile, the addresses and the cards again: the shopper may have deleted the chosen card in another tab
   * or on another device. Resolves with false if the shopper is signed out.
   */
  reloadAccount(): Promise<boolean>
  /** Shows the confirmation, and tells the browser's other tabs and the merchant's page of the order. */
  showAndAnnounceOrder(order: ConfirmedOrder): void
}

/** The pop-ups that a checkout opens. */
export interface CheckoutPopups {
  /** Asks the shopper when the order should come. */
  openScheduler(schedule: () => SchedulerOptions): void
  /**
   * Opens a warning, but not while the shopper is typing. Returns a function that closes the warning, or
   * keeps it from opening.
   */
  warn(warning: CheckoutWarning): () => void
}

/**
 * Why an order can't be placed as it is, and how the shopper can change it. All texts but the title are HTML.
 */
export interface CheckoutWarning {
  title: string
  subtitle: string
  message: string
  /** The name under which analytics counts how often the warning opens. */
  analyticsName: string
  choices: WarningChoice[]
}

/** An order that the store has received, with the cart's lines as they were ordered. */
export interface ConfirmedOrder {
  /** The shopper who has ordered. Somebody else may be signed in by now. */
  customer: Pick<NonNullable<CurrentCustomer>, 'id' | 'email'>
  backendAnswer: PlacedOrderAnswer
  lines: CartItem[]
  offerType: OfferType
  promoCode: string
  /** When the order is due. Missing if the shopper wants it as soon as possible. */
  dueDate?: Date
}
