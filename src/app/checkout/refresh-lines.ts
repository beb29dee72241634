import type { CartItem } from '../../models/cart-item'
import { loadProductOfStore } from '../../store-front/load-product'
import { logIfBug } from '../../tools/bugs'
import { sameId } from '../../tools/same-id'
import type { CheckoutShell } from './checkout-shell'

/** A way to order may be chosen meanwhile, and then it is another cart. */
type Shell = Pick<CheckoutShell, 'sdkCart'>

/**
 * Has the cart say what the store asks for its products now, and how many it has. They may have come
 * in long ago, and an order at an old price is refused again and again.
 */
export async function refreshLines(shell: Shell) {
  const lines = shell.sdkCart.getProductsList()
  // One of which the store says nothing stays as it was: the order tells what is wrong with it.
  await Promise.all(lines.map(line => refresh(shell, line).catch(logIfBug)))
  shell.sdkCart.notifyChange()
}

async function refresh(shell: Shell, line: CartItem) {
  const { option_id } = line.option
  const product = await loadProductOfStore(line.merchant_id, line.id, option_id)
  const options = product?.merchants?.[0]?.product_options
  const option = options?.find(offered => sameId(offered.option_id, option_id))
  const { sdkCart: cart } = shell
  const now = cart.getProduct(line)
  if (option?.price != null && now) cart.addProduct({ ...line, option }, now.quantity, true)
}
