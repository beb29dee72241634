import { isShopperInThisWindow } from '../bridge/page/is-shopper-in-this-window'
import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/**
 * Shows why the cart takes no more of a bottle. The cart shows that, too, but its panel may be
 * closed.
 */
export function showCartRefusals() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (isShopperInThisWindow()) messages().warning(error.message)
  })
}
