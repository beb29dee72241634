/**
 * Whether the shopper is using this window, and not a frame in it or another window. All frames of a
 * page learn of a change in the cart, but only the one in use shows a message.
 */
export function isShopperInThisWindow(): boolean {
  return document.hasFocus() && document.activeElement?.localName !== 'iframe'
}
