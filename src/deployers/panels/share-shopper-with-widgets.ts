import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { logIfBug } from '../../tools/bugs'
import { inBackground } from '../../tools/in-background'
import { loadCart } from './cart-panel'
import type { SidePanels } from './side-panels'

/** Who else on the page wants to know who the shopper is. */
const FOLLOWERS = ['orderHistory', 'wineClub', 'cart', 'storeFrontWidget', 'chatWidget'] as const

/** Has the whole page know whom the account knows, whosever account that is. */
export async function shareShopperWithWidgets(page: SidePanels) {
  /** Whether it is known who was signed in when the page opened. */
  let isGreeted = false
  let shopperId: string | undefined
  register('CustomerProfile_customerChanged', customer => {
    for (const name of FOLLOWERS) {
      const widget = pellmoraWidget[name]
      if (widget) inBackground(widget.customerChanged(customer))
    }
    const { id } = customer ?? {}
    if (id === shopperId) return
    shopperId = id
    // What she left in her cart comes with her when she signs in here, and what she has put in while she
    // was signed out becomes hers.
    if (id && isGreeted && pellmoraWidget.cart) loadCart(pellmoraWidget.cart, page)
  })

  // Her login cookies may tell; if they don't, she can sign in.
  const storeId = page.host.getMerchantId()
  await page
    .ensureWidget('customerProfile')
    .then(account => account.loadFromCookie(storeId))
    .catch(logIfBug)
  isGreeted = true
}
