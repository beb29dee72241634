import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { logIfBug } from '../../tools/bugs'
import { inBackground } from '../../tools/in-background'
import { loadCart } from './cart-panel'
import type { SidePanels } from './side-panels'

/** The widgets to which the page passes on that a shopper has signed in or out. */
const NOTIFIED_WIDGETS = [
  'orderHistory',
  'wineClub',
  'cart',
  'storeFrontWidget',
  'chatWidget',
] as const

/** Finds out who is signed in when the page opens, and tells the page's widgets whenever that changes. */
export async function tellWidgetsWhoSignedIn(panels: SidePanels) {
  /** Whether the page already knows who was signed in when the shopper opened it. */
  let hasCheckedLogin = false
  let shopperId: string | undefined
  register('CustomerProfile_customerChanged', customer => {
    for (const name of NOTIFIED_WIDGETS) {
      const widget = pellmoraWidget[name]
      if (widget) inBackground(widget.customerChanged(customer))
    }
    const { id } = customer ?? {}
    if (id === shopperId) return
    shopperId = id
    // After a sign-in on this page, the shopper's stored cart is loaded, and merged with what they have added
    // as a guest.
    if (id && hasCheckedLogin && pellmoraWidget.cart) loadCart(pellmoraWidget.cart, panels)
  })

  // Reads from the login cookies who is signed in. If this fails, the shopper can still sign in.
  const storeId = panels.mainDeployer.getMerchantId()
  await panels
    .ensureWidget('customerProfile')
    .then(account => account.loadFromCookie(storeId))
    .catch(logIfBug)
  hasCheckedLogin = true
}
