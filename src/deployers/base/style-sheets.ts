/**
 * Style sheets for merchants' pages. Each is served under the name on the left, and built from the file
 * on the right, which is in `src/styles`.
 */
export const STYLE_SHEETS = {
  store_front: 'side-panels.css',
  chat: 'side-panels.css',
  checkout: 'side-panels.css',
  containers: 'side-panels.css',
  corporate_orders: 'side-panels.css',
  events: 'side-panels.css',
  gift_cards: 'side-panels.css',
  order_history: 'side-panels.css',
  product_offers: 'side-panels.css',
  wine_club: 'side-panels.css',
  store_info: 'store-places.css',
  store_locator: 'store-places.css',
  shopping_cart_icon: 'panel-icon.css',
  customer_profile_icon: 'panel-icon.css',
}

export type StyleSheetName = keyof typeof STYLE_SHEETS

export function stylePathWithoutExtension(sheet: StyleSheetName): string {
  return `styles/manifests/${sheet}/${sheet}`
}
