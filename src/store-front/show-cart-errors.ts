import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/** Tells the shopper when a product can't be added. The cart's page does so, too, but it may be closed. */
export function showCartErrors() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (isShopperInThisWindow()) messages().warning(error.message)
  })
}
