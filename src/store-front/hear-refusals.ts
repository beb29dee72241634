import { register } from '../bridge/remote-function'
import { messages } from '../common/message-service'

/**
 * The cart says why it takes no more of a bottle, but its panel may be closed: who has just tapped
 * here reads it here.
 */
export function hearRefusals() {
  register('Cart_addToCart_Error', async ({ error }) => {
    const isInFrame = document.activeElement?.localName === 'iframe'
    if (document.hasFocus() && !isInFrame) messages().warning(error.message)
  })
}
