import { Component } from 'preact'
import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { type CartItem, sameOption } from '../models/cart-item'
import { cartStore } from '../models/cart-store'

/** Announces changes of the cart to screen readers, like "2 of Barolo are in the cart". */
export class CartAnnouncer extends Component {
  private lastCartContent = cartStore().getCartContent()
  /** A copy of the cart's lines, to compare at the next change. Undefined until the first cart has loaded. */
  private lastCartLines = this.lastCartContent.products && copyLines(cartStore().productsInCart())
  private announcement = ''

  /**
   * Called for each change of the cart, and not only when the page is drawn: on a busy phone the cart can
   * change twice before that.
   */
  private readonly updateText = () => {
    const content = cartStore().getCartContent()
    if (content === this.lastCartContent) return
    this.lastCartContent = content
    const now = cartStore().productsInCart()
    // A stored cart isn't announced when it loads. But if the first cart has a single product, the shopper has
    // probably just added it.
    const before = this.lastCartLines ?? (now.length === 1 ? [] : undefined)
    this.lastCartLines = copyLines(now)
    if (before && isShopperInThisWindow())
      this.announcement = cartChangeText(before, now) ?? this.announcement
  }

  private readonly stopListening = cartStore().onCartChange(this.updateText)

  override componentWillUnmount() {
    this.stopListening()
  }

  render() {
    this.updateText()
    return (
      <span class="pm-unseen" role="status">
        {this.announcement}
      </span>
    )
  }
}

const copyLines = (lines: CartItem[]) => lines.map(line => ({ ...line }))

/** The announcement for the first product whose quantity has changed, if there is such a product. */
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
