import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { cartPosts } from '../../models/cart-posts'
import { sameId } from '../../tools/same-id'

export interface OrderedLine {
  option: { option_id: string; merchant_id?: string }
  quantity: number
}

/**
 * Takes what was ordered out of the cart. What came in since the order went out stays in it. So does
 * what has been said about it, when the order was another tab's.
 */
export function removeOrdered(cart: Cart, ordered: readonly OrderedLine[], isOwn = true) {
  const store = ordered[0]?.option.merchant_id
  const { stored } = cart
  // She has gone on to another store meanwhile. Where nothing has come yet, none is known.
  if (store && !sameId(store, cart.merchantId || (stored.isLoading ? store : ''))) return
  const rest = linesWithout(ordered, cart.getProductsList())
  if (isOwn || !(rest.length || stored.isLoading)) cart.clear()
  else cart.products.clear()
  // The lines are there without a word first, so that each change that is told is about all of them.
  for (const line of rest) cart.addProduct(line, line.quantity, true)
  if (isOwn) for (const line of rest) cart.addProduct(line, line.quantity)
  else {
    // An answer that is still on its way may be from before the order.
    if (stored.isLoading) for (const { option } of ordered) stored.keepOwnQuantity(option.option_id)
    else cart.stored.setContent(cart.getCartItems())
    // The tab that has ordered stores what is left. Nothing older follows from here.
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
