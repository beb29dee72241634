import type { BaseWidget } from '../../widgets/base-widget'
import { accountPanel } from './account-panel'
import { cartPanel } from './cart-panel'
import { chatPanel } from './chat-panel'
import type { PanelPlan } from './panel-plan'
import { POP_UPS } from './pop-ups'
import { productCardPanel } from './product-card-panel'

/** Every panel that a merchant's page can have, by the name under which its code finds the widget. */
export const PANELS = {
  cart: cartPanel,
  customerProfile: accountPanel,
  productCard: productCardPanel,
  ...POP_UPS,
  chat: chatPanel,
}

/** Each is for a widget of its own kind, and gets no other. */
export function planOf(name: keyof typeof PANELS) {
  return PANELS[name] as unknown as PanelPlan<BaseWidget>
}

export const PANEL_NAMES = Object.keys(PANELS) as (keyof typeof PANELS)[]
