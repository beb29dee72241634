/** Each frame hears of the cart: whoever has just tapped in this one is told here. */
export function isShopperInThisWindow(): boolean {
  return document.hasFocus() && document.activeElement?.localName !== 'iframe'
}
