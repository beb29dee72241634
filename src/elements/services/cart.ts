import { callOneWay } from '../../bridge/remote-function'
import { CartStore } from '../../models/cart-store'
import { lazyService } from '../../tools/lazy-service'
import { waitAtMost } from '../../tools/wait-at-most'
import { redraw } from '../../view/redraw'

/**
 * This page's copy of the cart, which all our custom elements share. It sends each change to the
 * `CartService`, which alone saves the cart.
 */
export const cart = lazyService(() => new CartStore('StoreFront', redraw))

/**
 * In ms: how long `reloadCart` waits for the new prices. The wait is short: after a refused order, the shopper
 * doesn't see the store's reason until the cart has loaded again.
 */
const RELOAD_TIMEOUT_MS = 5_000

/**
 * Asks the `CartService` to load the cart again, with the store's current prices. Waits until the copy of the
 * cart on this page has changed, but at most `RELOAD_TIMEOUT_MS`.
 */
export async function reloadCart() {
  const { merchant_id: merchantId } = cart().getCartContent()
  if (!merchantId) return
  let stop = () => {}
  const arrived = new Promise<unknown>(resolve => {
    stop = cart().onCartChange(resolve)
  })
  callOneWay('Cart_loadFromRemote', { merchantId })
  await waitAtMost(RELOAD_TIMEOUT_MS, arrived)
  stop()
}
