import type { Cart } from '../../models/cart'
import { productAt } from '../../store-front/load-product'
import { sameId } from '../../tools/same-id'

/**
 * Has the cart say what the store asks for its products now, and how many it has. They may have come
 * in long ago, and an order at an old price is refused again and again.
 */
export async function refreshLines(cart: Cart) {
  const lines = cart.getProductsList()
  await Promise.all(lines.map(line => refresh(cart, line).catch(() => {})))
  cart.notifyChange()
}

async function refresh(cart: Cart, line: ReturnType<Cart['getProductsList']>[number]) {
  const { option_id } = line.option
  const product = await productAt(cart.merchantId, line.id, option_id)
  const options = product?.merchants?.[0]?.product_options
  const option = options?.find(offered => sameId(offered.option_id, option_id))
  const now = cart.getProduct(line)
  if (option?.price != null && now) cart.addProduct({ ...line, option }, now.quantity, true)
}
