/*
 * Looks for a new cart object at each draw, compares its products with a copy of the earlier ones,
 * and puts the difference into a status element for screen readers.
 */
import { Component } from 'preact'
import { isShopperHere } from '../bridge/page/is-shopper-here'
import { type CartItem, sameOption } from '../models/cart-item'
import { cartStore } from '../models/cart-store'

/** What a tap has done to the cart, for those who do not see its button change. */
export class CartNews extends Component {
  private content = cartStore().getCartContent()
  private lines?: CartItem[]
  private news = ''

  private follow() {
    const content = cartStore().getCartContent()
    // A draw for another reason finds the same cart object, and leaves the last news as it is.
    if (content === this.content) return
    this.content = content
    const before = this.lines
    const now = cartStore().productsInCart()
    // The copies keep their quantities even if the store later changes its own lines in place.
    this.lines = now.map(line => ({ ...line }))
    if (before && isShopperHere()) this.news = changeBetween(before, now) ?? this.news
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

export function changeBetween(before: CartItem[], now: CartItem[]): string | undefined {
  // A product that is missing from a cart counts as 0, so additions and removals are found like
  // any other change.
  const unitsIn = (lines: CartItem[], wanted: CartItem) =>
    lines.find(line => sameOption(line, wanted))?.quantity ?? 0
  // The new cart comes first: if one product replaces another, the news is about the one that was
  // added.
  const changed = [...now, ...before].find(line => unitsIn(now, line) !== unitsIn(before, line))
  if (!changed) return undefined
  const units = unitsIn(now, changed)
  if (!units) return `${changed.name} is no longer in the cart`
  return units > 1
    ? `${units} of ${changed.name} are in the cart`
    : `${changed.name} is in the cart`
}
