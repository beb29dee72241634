import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/** From now on, tells the shopper if a product can't be added. The cart's page also does, but may be closed. */
export function showCartErrors() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (isShopperInThisWindow()) messages().warning(error.message)
  })
}
