import type { Cart } from '../../models/cart'

export interface OrderedLine {
  option: { option_id: string }
  quantity: number
}

/** Takes what was ordered out of the cart. What came in since the order went out stays in it. */
export function takeOrdered(cart: Cart, ordered: readonly OrderedLine[]) {
  const rest = cart.getProductsList().flatMap(line => {
    const { quantity = 0 } =
      ordered.find(({ option }) => option.option_id === line.option.option_id) ?? {}
    return line.quantity > quantity ? { ...line, quantity: line.quantity - quantity } : []
  })
  cart.clear()
  // The lines are there without a word first, so that each change that is told is about all of them.
  for (const line of rest) cart.addProduct(line, line.quantity, true)
  for (const line of rest) cart.addProduct(line, line.quantity)
}
