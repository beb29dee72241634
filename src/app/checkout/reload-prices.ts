import type { CartItem } from '../../models/cart-item'
import { loadProductOfStore } from '../../store-front/load-product'
import { logIfBug } from '../../tools/bugs'
import { sameId } from '../../tools/same-id'
import type { CheckoutFlow } from './checkout-flow'

/**
 * Read `sdkCart` again after each `await`: if the shopper meanwhile changes from delivery to pick-up, another
 * cart replaces it.
 */
type CartHolder = Pick<CheckoutFlow, 'sdkCart'>

/**
 * Loads each product in the cart again, and updates its price and its stock. With an old price, the store
 * would refuse every order.
 */
export async function reloadPrices(flow: CartHolder) {
  const lines = flow.sdkCart.getProductsList()
  // If a product doesn't load, its old price stays. The store may then refuse the order, and says why.
  await Promise.all(lines.map(line => reloadPrice(flow, line).catch(logIfBug)))
  flow.sdkCart.notifyChange()
}

async function reloadPrice(flow: CartHolder, line: CartItem) {
  const { option_id } = line.option
  const product = await loadProductOfStore(line.merchant_id, line.id, option_id)
  const options = product?.merchants?.[0]?.product_options
  const option = options?.find(offered => sameId(offered.option_id, option_id))
  const { sdkCart: cart } = flow
  const current = cart.getProduct(line)
  if (option?.price != null && current) cart.addProduct({ ...line, option }, current.quantity, true)
}
