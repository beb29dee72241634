import { callOneWay } from '../../bridge/remote-function'
import { CartStore } from '../../models/cart-store'
import { service } from '../../tools/service'
import { withTimeout } from '../../tools/with-timeout'
import { refresh } from '../../view/refresh'

/** A copy of the cart, which all elements of the page share. */
export const cart = service(() => new CartStore('StoreFront', refresh))

/** In ms: if the new prices take longer, a refusal shows without them. */
const RELOAD_TIMEOUT = 5_000

/**
 * Asks the cart's owner to load the stored cart again, with the store's current prices, and waits for the
 * change.
 */
export async function reloadCart() {
  const { merchant_id: merchantId } = cart().getCartContent()
  if (!merchantId) return
  let stop = () => {}
  const arrived = new Promise<unknown>(resolve => {
    stop = cart().onCartChange(resolve)
  })
  callOneWay('Cart_loadFromRemote', { merchantId })
  await withTimeout(RELOAD_TIMEOUT, arrived)
  stop()
}
