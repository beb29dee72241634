import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { cartPosts } from '../../models/cart-posts'
import { sameId } from '../../tools/same-id'

export interface OrderedLine {
  option: { option_id: string; merchant_id?: string }
  quantity: number
}

/**
 * Takes the ordered bottles out of the cart. Bottles that were added since then stay, and so do gift
 * details and notes if another tab has sent the order (`isOwn` is false).
 */
export function removeOrdered(cart: Cart, ordered: readonly OrderedLine[], isOwn = true) {
  const store = ordered[0]?.option.merchant_id
  const { stored } = cart
  // The cart may belong to another store by now. Until its stored cart has loaded, the store is unknown.
  if (store && !sameId(store, cart.merchantId || (stored.isLoading ? store : ''))) return
  const rest = linesWithout(ordered, cart.getProductsList())
  if (isOwn || !(rest.length || stored.isLoading)) cart.clear()
  else cart.products.clear()
  // All lines are added silently first, because each change below is posted with the whole cart.
  for (const line of rest) cart.addProduct(line, line.quantity, true)
  if (isOwn) for (const line of rest) cart.addProduct(line, line.quantity)
  else {
    // A stored cart that is still loading may be from before the order.
    if (stored.isLoading) for (const { option } of ordered) stored.keepOwnQuantity(option.option_id)
    else cart.stored.setContent(cart.getCartItems())
    // The tab that has ordered saves the rest of the cart. This tab must not post an older one again.
    if (store) cartPosts().takeItemsFromOtherTab(store, cart.getCartItems())
    cart.notifyChange()
  }
}

export function linesWithout(taken: readonly OrderedLine[], lines: readonly CartItem[]) {
  return lines.flatMap(line => {
    const { quantity = 0 } =
      taken.find(({ option }) => sameId(option.option_id, line.option.option_id)) ?? {}
    return line.quantity > quantity ? { ...line, quantity: line.quantity - quantity } : []
  })
}
