import { Component } from 'preact'
import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { type CartItem, sameOption } from '../models/cart-item'
import { cartStore } from '../models/cart-store'

/** What a tap has done to the cart, for those who do not see its button change. */
export class CartAnnouncer extends Component {
  private content = cartStore().getCartContent()
  /** None before the first cart has come: what she left there is no news. */
  private lines = this.content.products && copiesOf(cartStore().productsInCart())
  private news = ''

  /** Sees each cart that comes: a busy phone draws only after the next one. */
  private readonly follow = () => {
    const content = cartStore().getCartContent()
    if (content === this.content) return
    this.content = content
    const now = cartStore().productsInCart()
    // The first cart that comes is what she left there, unless it came with her first bottle.
    const before = this.lines ?? (now.length === 1 ? [] : undefined)
    this.lines = copiesOf(now)
    if (before && isShopperInThisWindow()) this.news = cartChangeText(before, now) ?? this.news
  }

  private readonly stopFollowing = cartStore().onCartChange(this.follow)

  override componentWillUnmount() {
    this.stopFollowing()
  }

  render() {
    this.follow()
    return (
      <span class="pm-unseen" role="status">
        {this.news}
      </span>
    )
  }
}

const copiesOf = (lines: CartItem[]) => lines.map(line => ({ ...line }))

export function cartChangeText(before: CartItem[], now: CartItem[]): string | undefined {
  const unitsIn = (lines: CartItem[], wanted: CartItem) =>
    lines.find(line => sameOption(line, wanted))?.quantity ?? 0
  const changed = [...now, ...before].find(line => unitsIn(now, line) !== unitsIn(before, line))
  if (!changed) return undefined
  const units = unitsIn(now, changed)
  if (!units) return `${changed.name} is no longer in the cart`
  return units > 1
    ? `${units} of ${changed.name} are in the cart`
    : `${changed.name} is in the cart`
}
