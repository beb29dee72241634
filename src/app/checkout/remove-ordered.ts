import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { cartSender } from '../../models/cart-sender'
import { sameId } from '../../tools/same-id'

/** The part of a cart's line that says what was ordered, and how much of it. */
export interface OrderedLine {
  option: { option_id: string; merchant_id?: string }
  quantity: number
}

/**
 * Takes the ordered bottles out of the cart. Bottles that the shopper has added since then stay. `isOwnOrder`
 * is false if another tab has placed the order: then this cart also keeps its gift details and notes.
 */
export function removeOrdered(cart: Cart, ordered: readonly OrderedLine[], isOwnOrder = true) {
  const storeId = ordered[0]?.option.merchant_id
  const { sync } = cart
  // Does nothing if the cart belongs to another store by now. While the stored cart, the backend's copy, is
  // loading, the cart may not know its store yet, and is treated as a cart of the order's store.
  if (storeId && !sameId(storeId, cart.merchantId || (sync.isLoading ? storeId : ''))) return
  const rest = linesWithout(ordered, cart.getProductsList())
  if (isOwnOrder || !(rest.length || sync.isLoading)) cart.clear()
  else cart.products.clear()
  // Adds the lines without sending anything. Below, the same lines are added once more, and each of them is
  // sent to the backend together with the whole cart, which has to be complete by then.
  for (const line of rest) cart.addProduct(line, line.quantity, true)
  if (isOwnOrder) for (const line of rest) cart.addProduct(line, line.quantity)
  else {
    // A stored cart that is still loading may be from before the order, and must not bring the bottles back.
    if (sync.isLoading)
      for (const { option } of ordered) sync.ignoreStoredQuantity(option.option_id)
    else cart.sync.rememberStoredContent(cart.getCartItems())
    // The tab that placed the order saves the rest of the cart. This tab must not post its older cart again.
    if (storeId) cartSender().takeItemsFromOtherTab(storeId, cart.getCartItems())
    cart.notifyChange()
  }
}

/** The lines of a cart, less the quantities in `taken`. */
export function linesWithout(taken: readonly OrderedLine[], lines: readonly CartItem[]) {
  return lines.flatMap(line => {
    const { quantity = 0 } =
      taken.find(({ option }) => sameId(option.option_id, line.option.option_id)) ?? {}
    return line.quantity > quantity ? { ...line, quantity: line.quantity - quantity } : []
  })
}
