import { callOneWay } from '../../bridge/remote-function'
import { CartStore } from '../../models/cart-store'
import { service } from '../../tools/service'
import { withTimeout } from '../../tools/with-timeout'
import { refresh } from '../../view/refresh'

/** One mirror of the cart for all elements of the page, whoever placed them. */
export const cart = service(() => new CartStore('StoreFront', refresh))

/** In ms. A refusal is told without the new prices when they are slow to come. */
const ASKED_ANEW_WITHIN = 5_000

/** Has the cart's owner ask the store again what it has of the cart, and at which prices. */
export async function reloadCart() {
  const { merchant_id: merchantId } = cart().getCartContent()
  if (!merchantId) return
  let stop = () => {}
  const arrived = new Promise<unknown>(resolve => {
    stop = cart().onCartChange(resolve)
  })
  callOneWay('Cart_loadFromRemote', { merchantId })
  await withTimeout(ASKED_ANEW_WITHIN, arrived)
  stop()
}
