import type { BaseWidget } from '../../widgets/base-widget'
import { accountPanel } from './account-panel'
import { cartPanel } from './cart-panel'
import { chatPanel } from './chat-panel'
import type { PanelDefinition } from './panel-definition'
import { POP_UP_PANELS } from './pop-ups'
import { productCardPanel } from './product-card-panel'

/**
 * The panels that `SidePanels` can place. By these names, merchants' code finds the widgets in the panels:
 * `pellmoraWidget.cart`. Only the chat's widget has another name, `chatWidget`.
 */
export const PANELS = {
  cart: cartPanel,
  customerProfile: accountPanel,
  productCard: productCardPanel,
  ...POP_UP_PANELS,
  chat: chatPanel,
}

/**
 * The definition of a panel by its name. The type says `BaseWidget`, though each definition works only with
 * its own kind of widget.
 */
export function getPanelDefinition(name: keyof typeof PANELS) {
  return PANELS[name] as unknown as PanelDefinition<BaseWidget>
}

export const PANEL_NAMES = Object.keys(PANELS) as (keyof typeof PANELS)[]
