import { isShopperInThisWindow } from '../../bridge/page/is-shopper-in-this-window'
import { errorLog } from '../../bridge/page/log'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { openToast } from '../../pieces/toast'
import { openURL } from '../../tools/open-url'
import { safeUrl } from '../../tools/safe-url'

/** What elements ask of the widget that has placed them, as far as they can do it without one. */
export async function performWithoutHost(action: string, params: object, href?: string) {
  const shop = pellmoraWidget.storeFrontWidget
  const address = safeUrl(href)
  const { message = '', url, name } = params as Record<string, string | undefined>
  if (action === 'showMessage') say(message)
  // Stores' banners know it by both names.
  else if (action === 'openURL' || action === 'url') openURL(url, name)
  else if (shop) {
    shop.element?.scrollIntoView()
    return shop.performAction({ action, params })
  } else if (address) location.assign(address)
  else errorLog(`A tap asks for "${action}", and this page has no shop that could do it.`)
}

/** What the cart refuses nobody else would say on a page without a host for its elements. */
export function showCartRefusalsWithoutHost() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (!pellmoraWidget.__currentWidgetName && isShopperInThisWindow()) say(error.message)
  })
}

function say(message: string) {
  openToast({ message, css: 'error no-buttons animated fadeInDown' })
}
