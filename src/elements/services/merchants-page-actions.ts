import { type ActionsOf, isForMerchantsPage } from '../../bridge/action-table'
import { isShopperInThisWindow } from '../../bridge/page/is-shopper-in-this-window'
import { errorLog } from '../../bridge/page/log'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, register } from '../../bridge/remote-function'
import { openToast } from '../../pieces/toast'
import { openURL } from '../../tools/open-url'
import { safeUrl } from '../../tools/safe-url'
import { cart } from './cart'

/** What works on every merchant's page, also without our widget with the store's products. */
const tappedPageActions: ActionsOf<'tappedPage'> = {
  openURL: ({ url, name }) => openURL(url, name),
  useCoupon({ coupon_name }) {
    cart().useCoupon(coupon_name)
    showToast(`The coupon ${coupon_name} was added to this order`, 'success')
  },
  showMessage: ({ message }) => showToast(message),
}

/**
 * Performs an action of a custom element on a merchant's page, like opening a product. Most actions need our
 * widget with the store's products. If the page doesn't have this widget, the URL `href` opens.
 */
export async function performActionOnMerchantsPage(action: string, params: object, href?: string) {
  const { storeFrontWidget: shop, cart, customerProfile } = pellmoraWidget
  // The code that opens panels is in another script, and answers the pages in the widgets' frames. This asks as they
  // do.
  const widget = shop ?? cart ?? customerProfile
  const safeHref = safeUrl(href)
  if (Object.hasOwn(tappedPageActions, action))
    tappedPageActions[action as keyof typeof tappedPageActions](params as never)
  else if (widget && isForMerchantsPage(action))
    return call(`${widget.commPrefix}_performAction`, { action, params }, true)
  else if (shop) {
    shop.element?.scrollIntoView()
    return shop.performAction({ action, params })
  } else if (safeHref) location.assign(safeHref)
  else errorLog(`A tap asks for "${action}", and this page has no shop that could do it.`)
}

/** Shows why the cart has refused a product, unless one of our widgets on this page shows it. */
export function showCartErrorsOnMerchantsPage() {
  register('Cart_addToCart_Error', async ({ error }) => {
    if (!pellmoraWidget.__currentWidgetName && isShopperInThisWindow()) showToast(error.message)
  })
}

function showToast(message = '', kind: 'error' | 'success' = 'error') {
  openToast({ message, cssClass: `${kind} no-buttons animated fadeInDown` })
}
