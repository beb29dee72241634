import { Component } from 'preact'
import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { type CartItem, sameOption } from '../models/cart-item'
import { cartStore } from '../models/cart-store'

/** Announces changes of the cart to screen readers, like "2 of Barolo are in the cart". */
export class CartAnnouncer extends Component {
  /** The cart at the last check. If it is another object now, the cart has changed. */
  private lastSeenCart = cartStore().getCartContent()
  /** The products in the cart at the last change. Undefined until a cart has loaded. */
  private lastCartLines = this.lastSeenCart.products && copyLines(cartStore().productsInCart())
  private announcement = ''

  /**
   * Runs after each change of the cart. If this ran only when the page is drawn, two quick changes would be
   * announced as one.
   */
  private readonly updateAnnouncement = () => {
    const content = cartStore().getCartContent()
    if (content === this.lastSeenCart) return
    this.lastSeenCart = content
    const now = cartStore().productsInCart()
    // The products that the shopper finds in the cart on arrival aren't announced. But a single product is:
    // they have probably just added it.
    const before = this.lastCartLines ?? (now.length === 1 ? [] : undefined)
    this.lastCartLines = copyLines(now)
    if (before && isShopperInThisWindow())
      this.announcement = cartChangeText(before, now) ?? this.announcement
  }

  private readonly stopListening = cartStore().onCartChange(this.updateAnnouncement)

  override componentWillUnmount() {
    this.stopListening()
  }

  render() {
    this.updateAnnouncement()
    return (
      <span class="pm-unseen" role="status">
        {this.announcement}
      </span>
    )
  }
}

const copyLines = (lines: CartItem[]) => lines.map(line => ({ ...line }))

/** The announcement for the first product whose quantity has changed. */
export function cartChangeText(before: CartItem[], now: CartItem[]): string | undefined {
  const quantityIn = (lines: CartItem[], wanted: CartItem) =>
    lines.find(line => sameOption(line, wanted))?.quantity ?? 0
  const changed = [...now, ...before].find(
    line => quantityIn(now, line) !== quantityIn(before, line),
  )
  if (!changed) return undefined
  const quantity = quantityIn(now, changed)
  if (!quantity) return `${changed.name} is no longer in the cart`
  return quantity > 1
    ? `${quantity} of ${changed.name} are in the cart`
    : `${changed.name} is in the cart`
}
