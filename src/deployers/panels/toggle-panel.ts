import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { within } from '../../tools/within'
import { type PanelName, panelOf } from './panel-plan'
import { sidePanels } from './side-panels'

/** How long the cart's page may take to turn to the checkout before its panel opens, in ms. */
const TURNING = 300

/** What a tap on a panel's button does, wherever on the page that button stands. */
export async function togglePanel(name: PanelName, closeOthers?: boolean) {
  const wasOpen = Boolean(panelOf(name)?.opened)
  const turn = async () => pellmoraWidget.cart?.goToCheckout()
  if (name === 'cart' && !wasOpen) await within(TURNING, turn())
  const panel = await sidePanels().wanted(name)
  // Whoever taps twice wants it open.
  if (panel && Boolean(panel.opened) === wasOpen) panel.toggle(closeOthers)
}
