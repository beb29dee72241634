import type { CartAction, CartRequest } from '../bridge/cart-calls'
import { register } from '../bridge/remote-function'
import { answerWithoutOuterPage } from '../bridge/sdk-frame/answer-without-outer-page'
import { messages } from '../common/message-service'
import { merchants } from '../models/merchants-service'
import { openURL } from '../tools/open-url'

const TEXT = 'Nothing can be ordered on this page.'

/** For a shop that is opened by itself: only the page of a merchant has a cart beside it. */
export function runWithoutOuterPage() {
  answerWithoutOuterPage()
  const answer = async ({ action_name, action_params }: CartAction) => {
    if (action_name === 'GET_CART_CONTENT') return {}
    void leadToCart((action_params as Partial<CartRequest>).product?.merchants?.[0]?.merchant_id)
    return undefined
  }
  register('Cart_dispatchAction', answer, true)
}

/** Whoever wants a bottle learns where she gets it. */
async function leadToCart(storeId?: string) {
  const { website } =
    (await merchants()
      .getMerchant(storeId)
      .catch(() => undefined)) ?? {}
  if (!website) return void messages().info(TEXT)
  const isWanted = await messages().confirm(`${TEXT} The store’s own site has a cart.`, '', '', [
    { text: 'Close', type: 'notification-close-button', onTap: () => false },
    { text: 'Go to the store', type: 'button-pellmora-alt', onTap: () => true },
  ])
  if (isWanted) openURL(website)
}
