import type { CartSyncItem, ModifierChoice } from '../client/records/cart'
import type { OrderWindow } from '../client/records/order'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { readLocalTime } from '../tools/local-time'
import { sumAmounts } from '../tools/sum-amounts'
import { type CartItem, type ChosenProduct, mustHaveOption } from './cart-item'
import { CartState } from './cart-state'

const VALID_OFFER_TYPES: readonly OfferType[] = ['pick_up', 'delivery', 'shipping']

/** A pick-up within the hour is for now; the minutes on top are spent on the checkout. */
const SOON = 3_700_000

/** What can be said of a cart without changing it: what is in it, what it costs, when it is due. */
export class CartSummary extends CartState {
  /** Only an empty cart may be given another one; see `Cart.fromOldCart`. */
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

  /** One option is one line, whatever its add-ons; two options of a product are two lines. */
  _getProductKey(product: ProductRecord): string {
    mustHaveOption(product)
    return String(product.option.option_id)
  }

  getProducts(): Map<string, CartItem> {
    return this.products
  }

  getProduct(product: ProductRecord): CartItem | undefined {
    return this.products.get(this._getProductKey(product))
  }

  getProductsList(): CartItem[] {
    return [...this.products.values()]
  }

  /** The lines as the backend keeps them. */
  getCartItems(lines: ChosenProduct[] = this.getProductsList()): CartSyncItem[] {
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

  numberOfProducts(): number {
    return this.products.size
  }

  numberOfItems(): number {
    return this.getProductsList().reduce((units, { quantity }) => units + quantity, 0)
  }

  onlyGiftCards(): boolean {
    return !this.isCartEmpty() && this.getProductsList().every(isGiftCard)
  }

  hasGiftCards(): boolean {
    return this.getProductsList().some(isGiftCard)
  }

  /** For one unit of the line. */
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

  /** What the order would earn. */
  getStoreCredit(): number {
    return sumAmounts(
      this.getProductsList().map(
        ({ option, quantity }) => (option.store_credit_price ?? 0) * quantity,
      ),
    )
  }

  /** A parcel has no courier of the store's who could get one, whatever was chosen before. */
  getTip(): number {
    return this.isShipping() ? 0 : this.order.tip
  }

  /** The bill by the figures known here; what the shopper pays is what the backend says. */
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

  /** The day as a text, like "Fri Mar 01 2024". */
  normalizePickupDay(): string {
    return momentOf(this.pickupDay).toDateString()
  }

  willPickupToday(): boolean {
    return this.isPickup() && this.samePickupDay(momentOf(this.pickupDay), new Date())
  }

  isForToday(): boolean {
    return this.willPickupToday()
  }

  /** Whether the store should begin at once, so that no window goes with the order. */
  isForNow(): boolean {
    if (this.isDelivery()) return this.deliveryWindow.start === 'Now'
    return this.isPickup() && Boolean(this.pickupWindow.start) && this.untilForNow <= 0
  }

  /** For how many milliseconds a chosen pick-up will not be for now yet. */
  get untilForNow(): number {
    const { start } = this.pickupWindow
    return this.isPickup() ? momentOf(start).getTime() - Date.now() - SOON + 1 : 0
  }
}

function isGiftCard({ views }: ProductRecord): boolean {
  return views?.[0] === 'gifts'
}

/** Nothing chosen means now, as does the "Now" among the windows that a store offers. */
function momentOf(time: OrderWindow['start'] | undefined): Date {
  if (!time || time === 'Now') return new Date()
  return typeof time === 'string' ? readLocalTime(time) : time
}
