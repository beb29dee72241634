import { isShopperInThisWindow } from '../../bridge/page/is-shopper-in-this-window'
import { errorLog } from '../../bridge/page/log'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { openToast } from '../../pieces/toast'
import { openURL } from '../../tools/open-url'
import { safeUrl } from '../../tools/safe-url'

/**
 * Performs an action of a custom element on a merchant's page, like opening a product. Most actions need our
 * widget with the store's products. If the page doesn't have this widget, the URL `href` opens.
 */
export async function performActionOnMerchantsPage(action: string, params: object, href?: string) {
  const shop = pellmoraWidget.storeFrontWidget
  const safeHref = safeUrl(href)
  const { message = '', url, name } = params as Record<string, string | undefined>
  if (action === 'showMessage') showError(message)
  else if (action === 'openURL') openURL(url, name)
  else if (shop) {
    shop.element?.scrollIntoView()
    return shop.performAction({ action, params })
  } else if (safeHref) location.assign(safeHref)
  else errorLog(`A tap asks for "${action}", and this page has no shop that could do it.`)
}

/** Shows why the cart has refused a product, unless one of our widgets on this page shows it. */
export function showCartErrorsOnMerchantsPage() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (!pellmoraWidget.__currentWidgetName && isShopperInThisWindow()) showError(error.message)
  })
}

function showError(message: string) {
  openToast({ message, cssClass: 'error no-buttons animated fadeInDown' })
}
