import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import type { CustomerAtMerchant } from '../client/records/customer'
import { loadFailureNotice } from '../widgets/load-failure-notice'
import { sidePanels } from './panels/side-panels'
import type { Portfolio } from './portfolio'

/** Sites that we host have a place for a message at their top. */
interface HostedSite {
  pellmoraSites?: { displayHeaderMessage(markup: string): void }
}

const PENDING = `<div style="width: 100%; text-align: center"><h3 style="margin-bottom: 0">Thank you for registering. Your account is pending verification.</h3><h3 style="margin-top: 0">Once approved, you may access wholesale pricing and place orders online.</h3></div>`

/** Gives a cart to those whom the store has approved, now and when somebody signs in. */
export async function showCartToWholesalers(page: Portfolio) {
  /** Says that the store did not answer. */
  let notice: HTMLElement | undefined

  /**
   * As what the store knows her; as nothing when it doesn't say. Without an answer a wholesaler would miss
   * her cart: she may ask again.
   */
  async function greet(as: (isWholesaler?: boolean) => unknown) {
    const url = `users/customer/merchant/${page.getMerchantId()}.json`
    const request = { method: 'GET', url, data: { omit_history: true } } as const
    notice?.remove()
    try {
      const answer = await call('SDK_doJSON', request)
      const atStore = answer?.data as CustomerAtMerchant | null | undefined
      as(atStore ? atStore.is_wholesaler === true : undefined)
    } catch {
      notice = loadFailureNotice(() => void greet(as))
      page.element.before(notice)
    }
  }

  const account = await sidePanels().ensureWidget('customerProfile')
  account.on('customerLoggedIn', () => {
    // The products that she sees have other prices, if the store knows her.
    void greet(isWholesaler => {
      if (isWholesaler) location.reload()
      else if (isWholesaler === false)
        (globalThis as HostedSite).pellmoraSites?.displayHeaderMessage(PENDING)
    })
  })
  const customer = await account.loadFromCookie(page.getMerchantId())
  if (customer) void greet(isWholesaler => isWholesaler && void showCart(page))
}

async function showCart(page: Portfolio) {
  page.is_wholesaler = true
  const { cartButton } = pellmoraWidget
  cartButton?.show()
  cartButton?.listenToCartChanges(true)
  // What she had left in her cart came before.
  const cart = await sidePanels().ensureWidget('cart')
  cartButton?.cartContentChanged(await cart.getCartContent())
}
