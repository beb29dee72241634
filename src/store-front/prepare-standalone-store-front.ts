import type { AddToCartRequest, CartAction } from '../bridge/cart-calls'
import { register } from '../bridge/remote-function'
import { setUpStandalonePage } from '../bridge/sdk-frame/standalone-page'
import { messages } from '../common/message-service'
import { merchantsService } from '../models/merchants-service'
import { openURL } from '../tools/open-url'

const NO_CART_TEXT = 'Nothing can be ordered on this page.'

/**
 * Lets the store front work in a window of its own. That window has no cart, so a shopper who adds a bottle
 * gets a link to the store's own site.
 */
export function prepareStandaloneStoreFront() {
  setUpStandalonePage()
  const answerCartAction = async ({ action_name, action_params }: CartAction) => {
    if (action_name === 'GET_CART_CONTENT') return {}
    void offerStoreSite(
      (action_params as Partial<AddToCartRequest>).product?.merchants?.[0]?.merchant_id,
    )
    return undefined
  }
  register('Cart_dispatchAction', answerCartAction, true)
}

async function offerStoreSite(storeId?: string) {
  const { website } =
    (await merchantsService()
      .getMerchant(storeId)
      .catch(() => undefined)) ?? {}
  if (!website) return void messages().info(NO_CART_TEXT)
  const isWanted = await messages().confirm(
    `${NO_CART_TEXT} The store’s own site has a cart.`,
    '',
    '',
    [
      { text: 'Close', type: 'notification-close-button', onTap: () => false },
      { text: 'Go to the store', type: 'button-pellmora-alt', onTap: () => true },
    ],
  )
  if (isWanted) openURL(website)
}
