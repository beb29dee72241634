import { accountPanel } from './account-panel'
import { cartPanel } from './cart-panel'
import { POP_UPS } from './pop-ups'
import { productCardPanel } from './product-card-panel'

/** Every panel that a merchant's page can have, by the name under which its code finds the widget. */
export const PANELS = {
  cart: cartPanel,
  customerProfile: accountPanel,
  productCard: productCardPanel,
  ...POP_UPS,
}

export const PANEL_NAMES = Object.keys(PANELS) as (keyof typeof PANELS)[]
