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
 * What a checkout needs of the page around it: the phone app, or the cart's page on a merchant's
 * site. It outlives the checkout, as does all that is in it.
 */
export interface CheckoutShell {
  /** Replaced by another one when the offer type changes. */
  readonly sdkCart: Cart
  /** While a stored cart is on its way: it may still hold what has been ordered. */
  readonly storedCart?: Promise<unknown>
  readonly customers: Customers
  readonly payments?: PaymentActions
  /** Where the shopper came from: totals and orders name it. */
  readonly sourceURL: string
  /** A promo code that is typed, and not applied yet. */
  temp_promo_code: string
  /** The way to ship that was chosen last. */
  shippingOption?: ShippingOption

  getMerchant(id: string): Promise<MerchantRecord>
  setOfferType(type: OfferType): void
  /** For the next visit. */
  keepOfferType(type: OfferType): void
  /** Back to the cart. */
  goToCheckout(): void
  /** Whether more has come into the cart since she went on to pay, like what was in her account. */
  readonly hasUnseenItems?: boolean
  /** Nobody pays for that before she has looked at it. */
  showUnseenItems?(): void
  /** Has her data asked for again: the backend may no longer know her, or some of it got lost. */
  reloadShopper(): void
  showConfirmation(order: ConfirmedOrder): void
}

/** What opens over a checkout. */
export interface CheckoutPopups {
  /** Asks when the order is wanted. */
  openScheduler(schedule: () => Schedule): void
  /** Returns how to take it back while it does not show yet. */
  warn(warning: CheckoutWarning): () => void
}

/** Why an order can't go out as it stands, and what can be done about it. All texts are markup. */
export interface CheckoutWarning {
  title: string
  subtitle: string
  message: string
  viewId: string
  ways: WarningChoice[]
}

/** An order that the store has, and the cart as it was ordered. */
export interface ConfirmedOrder {
  /** Who has ordered. Somebody else may be signed in by now. */
  customer: Pick<NonNullable<HeldCustomer>, 'id' | 'email'>
  answer: PlacedOrderAnswer
  lines: CartItem[]
  offerType: OfferType
  promoCode: string
  /** Nothing, when it is for as soon as possible. */
  due?: Date
}
