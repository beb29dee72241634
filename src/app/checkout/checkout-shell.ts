import type { MerchantRecord } from '../../client/records/merchant'
import type { PlacedOrderAnswer, ShippingOption } from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import type { PaymentActions } from '../../shopper/checkout/address-and-card-lists'
import type { Schedule } from '../../shopper/checkout/order-scheduler'
import type { WarningChoice } from '../../shopper/checkout/payment-warning'
import type { Customers, HeldCustomer } from '../../shopper/customer-holder'

/**
 * What a checkout needs from the page around it: the phone app, or the cart's page on a merchant's
 * site. The shell keeps its values after the shopper leaves the checkout.
 */
export interface CheckoutShell {
  /** Replaced by another cart when the offer type changes. */
  readonly sdkCart: Cart
  /** Settles once the stored cart has loaded, which may still contain ordered bottles. */
  readonly cartLoaded?: Promise<unknown>
  readonly customers: Customers
  readonly payments?: PaymentActions
  /** The address of the page from which the shopper came, sent with each bill and order. */
  readonly sourceURL: string
  /** A promo code that the shopper has typed, but not applied yet. */
  temp_promo_code: string
  /** The shipping option that was chosen last. */
  shippingOption?: ShippingOption

  getMerchant(id: string): Promise<MerchantRecord>
  setOfferType(type: OfferType): void
  /** Remembers the offer type for the next visit. */
  keepOfferType(type: OfferType): void
  /** Leads back to the cart. */
  goToCheckout(): void
  /** Whether bottles were added since the shopper left the cart to pay, as from her account. */
  readonly hasUnseenItems?: boolean
  /** Leads back to the cart, so that the shopper looks at these bottles before she pays. */
  showUnseenItems?(): void
  /** Loads the shopper's data again: some may be missing, or the backend may have signed her out. */
  reloadShopper(): void
  showConfirmation(order: ConfirmedOrder): void
}

/** The pop-ups that a checkout opens. */
export interface CheckoutPopups {
  /** Asks the shopper when she wants the order. */
  openScheduler(schedule: () => Schedule): void
  /** Returns a function that closes the warning, or cancels one that is not shown yet. */
  warn(warning: CheckoutWarning): () => void
}

/** Why an order can't be placed as it is, and how the shopper can change it. All texts are markup. */
export interface CheckoutWarning {
  title: string
  subtitle: string
  message: string
  viewId: string
  choices: WarningChoice[]
}

/** An order that the store has, with the lines of the cart as they were ordered. */
export interface ConfirmedOrder {
  /** The shopper who has ordered. Somebody else may be signed in by now. */
  customer: Pick<NonNullable<HeldCustomer>, 'id' | 'email'>
  answer: PlacedOrderAnswer
  lines: CartItem[]
  offerType: OfferType
  promoCode: string
  /** When the order is wanted; missing if as soon as possible. */
  due?: Date
}
