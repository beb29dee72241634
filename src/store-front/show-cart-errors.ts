import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/**
 * From now on, shows a message whenever a product can't be added to the cart. The cart's own page shows the
 * message, too, but the cart's panel may be closed.
 */
export function showCartErrors() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (isShopperInThisWindow()) messages().warning(error.message)
  })
}
