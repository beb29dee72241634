import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { within } from '../../tools/within'
import { type PanelName, panelOf } from './panel-plan'
import { sidePanels, TURNING } from './side-panels'

/** What a tap on a panel's button does, wherever on the page that button stands. */
export async function togglePanel(name: PanelName, closeOthers?: boolean) {
  const wasOpen = Boolean(panelOf(name)?.opened)
  const turn = async () => pellmoraWidget.cart?.goToCheckout()
  if (name === 'cart' && !wasOpen) await within(TURNING, turn())
  const panel = await sidePanels().wanted(name)
  // Whoever taps twice wants it open.
  if (panel && Boolean(panel.opened) === wasOpen) panel.toggle(closeOthers)
}
