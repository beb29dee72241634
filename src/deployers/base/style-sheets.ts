/**
 * Style sheets for merchants' pages. Each is served under the name on the left, and built from the file
 * on the right, which is in `src/styles`.
 */
export const STYLE_SHEETS = {
  store_front: 'panel-slots.css',
  chat: 'panel-slots.css',
  checkout: 'panel-slots.css',
  containers: 'panel-slots.css',
  corporate_orders: 'panel-slots.css',
  events: 'panel-slots.css',
  gift_cards: 'panel-slots.css',
  order_history: 'panel-slots.css',
  product_offers: 'panel-slots.css',
  wine_club: 'panel-slots.css',
  store_info: 'store-places.css',
  store_locator: 'store-places.css',
  shopping_cart_icon: 'panel-icon.css',
  customer_profile_icon: 'panel-icon.css',
}

export type StyleSheetName = keyof typeof STYLE_SHEETS

export function stylePathWithoutExtension(sheet: StyleSheetName): string {
  return `styles/manifests/${sheet}/${sheet}`
}
