/**
 * Whether the shopper is using this window, and not a frame in it or another window. All frames of a page are
 * told when the cart changes, but only the frame in use shows a message.
 */
export function isShopperInThisWindow(): boolean {
  return document.hasFocus() && document.activeElement?.localName !== 'iframe'
}
