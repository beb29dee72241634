import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { withTimeout } from '../../tools/with-timeout'
import { type PanelName, panelOf } from './panel-plan'
import { sidePanels, TURN_TIMEOUT } from './side-panels'

/** What a tap on a panel's button does, wherever on the page that button stands. */
export async function togglePanel(name: PanelName, closeOthers?: boolean) {
  const wasOpen = Boolean(panelOf(name)?.opened)
  const turn = async () => pellmoraWidget.cart?.goToCheckout()
  if (name === 'cart' && !wasOpen) await withTimeout(TURN_TIMEOUT, turn())
  const panel = await sidePanels().preparePanel(name)
  // Whoever taps twice wants it open.
  if (panel && Boolean(panel.opened) === wasOpen) panel.toggle(closeOthers)
}
