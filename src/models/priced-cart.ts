import type { CartSyncItem, ModifierChoice } from '../client/records/cart'
import type { TimeWindow } from '../client/records/order'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { asList } from '../tools/as-list'
import { parseLocalTime } from '../tools/local-time'
import { sumAmounts } from '../tools/sum-amounts'
import { assertHasOption, type CartItem, type ProductWithOption } from './cart-item'
import { CartState } from './cart-state'

const VALID_OFFER_TYPES: readonly OfferType[] = ['pick_up', 'delivery', 'shipping']

/**
 * In ms: a pick-up that begins within the next hour counts as "now". The 100 seconds on top are for
 * the time that the shopper spends in the checkout.
 */
const COUNTS_AS_NOW_MS = 3_700_000

/** What screens read of a cart: its products, its prices, and the time of the pick-up or delivery. */
export class PricedCart extends CartState {
  /**
   * How the order reaches the shopper. May be set only while the cart is empty. For a cart with products,
   * call `Cart.fromOldCart`, which makes another cart.
   */
  offer_type: OfferType

  constructor(offer_type: OfferType) {
    super()
    if (!VALID_OFFER_TYPES.includes(offer_type)) {
      throw new Error(`Not a valid offer type: ${offer_type}`)
    }
    this.offer_type = offer_type
  }

  isPickup(): boolean {
    return this.offer_type === 'pick_up'
  }

  isDelivery(): boolean {
    return this.offer_type === 'delivery'
  }

  isShipping(): boolean {
    return this.offer_type === 'shipping'
  }

  /**
   * The key of the product's line in `products`: the id of the chosen option, like a size. Each size of a wine
   * has its own line, but bottles with and without an engraving share a line.
   */
  _getProductKey(product: ProductRecord): string {
    assertHasOption(product)
    return String(product.option.option_id)
  }

  /** The lines of the cart, by the id of their option. */
  getProducts(): Map<string, CartItem> {
    return this.products
  }

  getProduct(product: ProductRecord): CartItem | undefined {
    return this.products.get(this._getProductKey(product))
  }

  getProductsList(): CartItem[] {
    return [...this.products.values()]
  }

  /** The cart's lines as the records that the backend keeps. */
  getCartItems(lines: ProductWithOption[] = this.getProductsList()): CartSyncItem[] {
    return lines.map(({ id, option, quantity = 1 }) => ({
      product_id: id,
      option_id: option.option_id,
      quantity,
      product_modifiers: this.getSelectedProductModifiers(option),
    }))
  }

  getSelectedProductModifiers(option: ProductOptionRecord): ModifierChoice[] {
    return (option.selected_product_modifiers ?? []).map(({ id, title, fee }) => ({
      key: id,
      title,
      fee,
    }))
  }

  isInCart(product: ProductRecord): boolean {
    return this.products.has(this._getProductKey(product))
  }

  isCartEmpty(): boolean {
    return this.products.size === 0
  }

  /** The number of lines, not of bottles. */
  numberOfProducts(): number {
    return this.products.size
  }

  /** The number of units, like bottles. */
  numberOfItems(): number {
    return this.getProductsList().reduce((units, { quantity }) => units + quantity, 0)
  }

  onlyGiftCards(): boolean {
    return !this.isCartEmpty() && this.getProductsList().every(isGiftCard)
  }

  hasGiftCards(): boolean {
    return this.getProductsList().some(isGiftCard)
  }

  /** The price of the add-ons for one unit of the line. */
  calculateSelectedModifiersPrice(line: CartItem): number {
    return sumAmounts((line.option.selected_product_modifiers ?? []).map(({ fee }) => fee))
  }

  getSubTotal(): number {
    return sumAmounts(
      this.getProductsList().map(
        line => (line.price + this.calculateSelectedModifiersPrice(line)) * line.quantity,
      ),
    )
  }

  /** The store credit that the shopper would earn with this order. */
  getStoreCredit(): number {
    return sumAmounts(
      this.getProductsList().map(
        ({ option, quantity }) => (option.store_credit_price ?? 0) * quantity,
      ),
    )
  }

  /** A shipped order has no tip, even if the shopper chose one before: no courier of the store brings it. */
  getTip(): number {
    return this.isShipping() ? 0 : this.order.tip
  }

  /**
   * An estimate, from the amounts in this cart. The shopper pays the total that the backend computes. If `tax`
   * is given, it is also stored in `order`.
   */
  getTotal(tax?: number): number {
    const { order } = this
    if (tax) order.tax = tax
    return sumAmounts([
      this.getSubTotal(),
      order.tax,
      this.getTip(),
      order.shippingOption?.amount,
      order.deliveryFee?.amount,
      -(order.discount ?? 0),
      -(order.storeCredit ?? 0),
    ])
  }

  samePickupDay(day1: Date, day2: Date): boolean {
    return day1.toDateString() === day2.toDateString()
  }

  /** The day of the pick-up as a text, like "Fri Mar 01 2024". */
  normalizePickupDay(): string {
    return toDate(this.pickupDay).toDateString()
  }

  willPickupToday(): boolean {
    return this.isPickup() && this.samePickupDay(toDate(this.pickupDay), new Date())
  }

  /** The same as `willPickupToday`: false for every delivery. */
  isForToday(): boolean {
    return this.willPickupToday()
  }

  /** Whether the order is for as soon as possible. Such an order is sent without a time window. */
  isForNow(): boolean {
    if (this.isDelivery()) return this.deliveryWindow.start === 'Now'
    return this.isPickup() && Boolean(this.pickupWindow.start) && this.msUntilPickupCountsAsNow <= 0
  }

  /** In how many ms the chosen pick-up will count as "now"; 0 or less if it already does. */
  get msUntilPickupCountsAsNow(): number {
    const { start } = this.pickupWindow
    if (!this.isPickup()) return 0
    // The device can't tell how soon the pick-up is, so the order goes to the store with the chosen time.
    if (start !== 'Now' && this.isClockAheadOfStore) return Infinity
    return toDate(start).getTime() - Date.now() - COUNTS_AS_NOW_MS + 1
  }

  /**
   * Whether the device's clock is ahead of the store's, because it is wrong or in another time zone. A store
   * only offers pick-up times that are still to come, but on such a device some of them have passed.
   */
  private get isClockAheadOfStore(): boolean {
    return asList(this.pickup_days).some(
      time => time !== 'Now' && toDate(time.start).getTime() < Date.now(),
    )
  }
}

function isGiftCard({ views }: ProductRecord): boolean {
  return views?.[0] === 'gifts'
}

/** Converts a time of a pick-up or delivery. "Now" and a missing time become the current time. */
function toDate(time: TimeWindow['start'] | undefined): Date {
  if (!time || time === 'Now') return new Date()
  return typeof time === 'string' ? parseLocalTime(time) : time
}
