import { pellmoraWidget } from '../bridge/pellmora-widget'
import { within } from '../tools/within'

/** How long the cart's page may take to turn to the checkout before its panel opens, in ms. */
const TURNING = 300

/** What a tap on a cart does, wherever on the page that button stands. */
export async function toggleCart(closeOthers?: boolean) {
  const wasOpen = pellmoraWidget.cartContainer?.opened
  const turn = async () => pellmoraWidget.cart?.goToCheckout()
  if (!wasOpen) await within(TURNING, turn())
  // Whoever taps twice wants it open.
  const panel = pellmoraWidget.cartContainer
  if (panel?.opened === wasOpen) panel?.toggle(closeOthers)
}
