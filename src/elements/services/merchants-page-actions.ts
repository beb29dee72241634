import { isShopperInThisWindow } from '../../bridge/page/is-shopper-in-this-window'
import { errorLog } from '../../bridge/page/log'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { openToast } from '../../pieces/toast'
import { openURL } from '../../tools/open-url'
import { safeUrl } from '../../tools/safe-url'

/**
 * Performs an action that a custom element asks for, on a page that isn't the page of a widget. Shows messages
 * and opens links itself. All other actions, like opening a product, are left to the shop on the same page. If
 * there is no shop, the URL `href` opens.
 */
export async function performActionOnMerchantsPage(action: string, params: object, href?: string) {
  const shop = pellmoraWidget.storeFrontWidget
  const address = safeUrl(href)
  const { message = '', url, name } = params as Record<string, string | undefined>
  if (action === 'showMessage') showError(message)
  // The stores' banners use both names, "openURL" and "url", for this action.
  else if (action === 'openURL' || action === 'url') openURL(url, name)
  else if (shop) {
    shop.element?.scrollIntoView()
    return shop.performAction({ action, params })
  } else if (address) location.assign(address)
  else errorLog(`A tap asks for "${action}", and this page has no shop that could do it.`)
}

/** Shows the reason when the cart refuses a product, on pages where no widget would show it. */
export function showCartErrorsOnMerchantsPage() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (!pellmoraWidget.__currentWidgetName && isShopperInThisWindow()) showError(error.message)
  })
}

function showError(message: string) {
  openToast({ message, cssClass: 'error no-buttons animated fadeInDown' })
}
