import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import type { CustomerAtMerchant } from '../client/records/customer'
import { createFailureNotice } from '../widgets/load-failure-notice'
import { sidePanels } from './panels/side-panels'
import type { Portfolio } from './portfolio'

/** A site that we host: it can show a message at the top of its pages. */
interface HostedSite {
  pellmoraSites?: { displayHeaderMessage(markup: string): void }
}

const APPROVAL_PENDING_MESSAGE = `<div style="width: 100%; text-align: center"><h3 style="margin-bottom: 0">Thank you for registering. Your account is pending verification.</h3><h3 style="margin-top: 0">Once approved, you may access wholesale pricing and place orders online.</h3></div>`

/**
 * Shows the cart to customers whom the store has approved as wholesalers. The check runs when the page opens,
 * and after each sign-in.
 */
export async function showCartToWholesalers(page: Portfolio) {
  let notice: HTMLElement | undefined

  /**
   * Calls `onAnswer` with whether the customer is a wholesaler, or with `undefined` if the store doesn't know
   * the customer. If the backend doesn't answer, a notice lets the shopper try again.
   */
  async function checkWholesaler(onAnswer: (isWholesaler?: boolean) => unknown) {
    const url = `users/customer/merchant/${page.getMerchantId()}.json`
    const request = { method: 'GET', url, data: { omit_history: true } } as const
    notice?.remove()
    try {
      const answer = await call('SDK_doJSON', request)
      const atStore = answer?.data as CustomerAtMerchant | null | undefined
      onAnswer(atStore ? atStore.is_wholesaler === true : undefined)
    } catch {
      notice = createFailureNotice(() => void checkWholesaler(onAnswer))
      page.element.before(notice)
    }
  }

  const account = await sidePanels().ensureWidget('customerProfile')
  account.on('customerLoggedIn', () => {
    // For a wholesaler the products have other prices, so the page loads again.
    void checkWholesaler(isWholesaler => {
      if (isWholesaler) location.reload()
      else if (isWholesaler === false)
        (globalThis as HostedSite).pellmoraSites?.displayHeaderMessage(APPROVAL_PENDING_MESSAGE)
    })
  })
  const customer = await account.loadFromCookie(page.getMerchantId())
  if (customer) void checkWholesaler(isWholesaler => isWholesaler && void enableCart(page))
}

async function enableCart(page: Portfolio) {
  page.is_wholesaler = true
  const { cartButton } = pellmoraWidget
  cartButton?.show()
  cartButton?.listenToCartChanges(true)
  // The button has ignored all changes of the cart until now, so it gets the cart's present content.
  const cart = await sidePanels().ensureWidget('cart')
  cartButton?.cartContentChanged(await cart.getCartContent())
}
