import { isShopperHere } from '../bridge/page/is-shopper-here'
import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/** The cart says why it takes no more of a bottle, but its panel may be closed. */
export function hearRefusals() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (isShopperHere()) messages().warning(error.message)
  })
}
