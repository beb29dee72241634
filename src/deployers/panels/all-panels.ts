import type { BaseWidget } from '../../widgets/base-widget'
import { accountPanel } from './account-panel'
import { cartPanel } from './cart-panel'
import { chatPanel } from './chat-panel'
import type { PanelDefinition } from './panel-definition'
import { POP_UPS } from './pop-ups'
import { productCardPanel } from './product-card-panel'

/**
 * All panels that a merchant's page can have. Merchants' code finds their widgets by these names:
 * `pellmoraWidget.cart`.
 */
export const PANELS = {
  cart: cartPanel,
  customerProfile: accountPanel,
  productCard: productCardPanel,
  ...POP_UPS,
  chat: chatPanel,
}

/**
 * The plan of a panel. Its type says `BaseWidget`, though each plan works only with its own kind of widget.
 */
export function definitionOf(name: keyof typeof PANELS) {
  return PANELS[name] as unknown as PanelDefinition<BaseWidget>
}

export const PANEL_NAMES = Object.keys(PANELS) as (keyof typeof PANELS)[]
