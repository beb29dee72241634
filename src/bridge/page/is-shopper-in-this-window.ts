/**
 * Whether the shopper is using this window, and not a frame in it or another window. When the cart changes,
 * only the window in use shows a message.
 */
export function isShopperInThisWindow(): boolean {
  return document.hasFocus() && document.activeElement?.localName !== 'iframe'
}
