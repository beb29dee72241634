import { Component } from 'preact'
import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { type CartItem, sameOption } from '../models/cart-item'
import { cartStore } from '../models/cart-store'

/** Announces changes of the cart to screen readers, like "2 of Barolo are in the cart". */
export class CartAnnouncer extends Component {
  private content = cartStore().getCartContent()
  /** The cart's lines as they were last seen; undefined until the first cart has loaded. */
  private lines = this.content.products && copiesOf(cartStore().productsInCart())
  private text = ''

  /**
   * Called for every new cart, not only when drawing: a busy phone draws less often than the cart
   * changes.
   */
  private readonly updateText = () => {
    const content = cartStore().getCartContent()
    if (content === this.content) return
    this.content = content
    const now = cartStore().productsInCart()
    // Bottles from an earlier visit aren't announced. A first cart with one bottle has probably
    // just got it.
    const before = this.lines ?? (now.length === 1 ? [] : undefined)
    this.lines = copiesOf(now)
    if (before && isShopperInThisWindow()) this.text = cartChangeText(before, now) ?? this.text
  }

  private readonly stopListening = cartStore().onCartChange(this.updateText)

  override componentWillUnmount() {
    this.stopListening()
  }

  render() {
    this.updateText()
    return (
      <span class="pm-unseen" role="status">
        {this.text}
      </span>
    )
  }
}

const copiesOf = (lines: CartItem[]) => lines.map(line => ({ ...line }))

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
