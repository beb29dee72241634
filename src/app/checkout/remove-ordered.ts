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
 * Takes the ordered bottles out of the cart. Bottles that the shopper has added since the order stay.
 *
 * `isOwnOrder` is false if another tab has placed the order. This tab's cart then keeps its gift details and
 * notes, unless no bottles are left.
 */
export function removeOrdered(cart: Cart, ordered: readonly OrderedLine[], isOwnOrder = true) {
  // A record from a merchant's own code can have a number.
  const storeId = String(ordered[0]?.option.merchant_id ?? '')
  const { storedCartSync } = cart
  // The shopper may have gone on to another store, whose cart has none of these bottles. A cart that is still
  // loading may not know its store yet, and counts as a cart of the order's store.
  if (storeId && !sameId(storeId, cart.merchantId || (storedCartSync.isLoading ? storeId : '')))
    return
  const rest = subtractOrdered(ordered, cart.getProductsList())
  if (isOwnOrder || !(rest.length || storedCartSync.isLoading)) cart.clear()
  else cart.products.clear()
  // With `true`, `addProduct` posts nothing. Without it, the whole cart is posted, and must be complete.
  for (const line of rest) cart.addProduct(line, line.quantity, true)
  if (isOwnOrder) for (const line of rest) cart.addProduct(line, line.quantity)
  else {
    // A stored cart that is still loading may be from before the order, and must not bring the bottles back.
    if (storedCartSync.isLoading)
      for (const { option } of ordered) storedCartSync.ignoreStoredQuantity(option.option_id)
    else cart.storedCartSync.rememberStoredContent(cart.getCartItems())
    // If this tab has to repeat its last post, the ordered bottles must not be in it any more.
    if (storeId) cartSender().setItemsToRepeat(storeId, cart.getCartItems())
    cart.notifyChange()
  }
}

/** The lines of a cart without the ordered quantities. */
function subtractOrdered(ordered: readonly OrderedLine[], lines: readonly CartItem[]) {
  return lines.flatMap(line => {
    const { quantity = 0 } =
      ordered.find(({ option }) => sameId(option.option_id, line.option.option_id)) ?? {}
    return line.quantity > quantity ? { ...line, quantity: line.quantity - quantity } : []
  })
}
