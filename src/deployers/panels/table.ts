import { accountPanel } from './account-panel'
import { cartPanel } from './cart-panel'

/** Every panel that a merchant's page can have, by the name under which its code finds the widget. */
export const PANELS = {
  cart: cartPanel,
  customerProfile: accountPanel,
}

export const PANEL_NAMES = Object.keys(PANELS) as (keyof typeof PANELS)[]
