import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { waitAtMost } from '../../tools/wait-at-most'
import { type PanelName, panelOf } from './panel-definition'
import { SCREEN_CHANGE_TIMEOUT_MS, sidePanels } from './side-panels'

/** Opens or closes a panel after a tap on its button. */
export async function togglePanel(name: PanelName, closeOthers?: boolean) {
  const wasOpen = Boolean(panelOf(name)?.opened)
  const showCartScreen = async () => pellmoraWidget.cart?.goToCheckout()
  if (name === 'cart' && !wasOpen) await waitAtMost(SCREEN_CHANGE_TIMEOUT_MS, showCartScreen())
  const panel = await sidePanels().preparePanel(name)
  // If the first of two quick taps has already opened the panel, the second one must not close it.
  if (panel && Boolean(panel.opened) === wasOpen) panel.toggle(closeOthers)
}
