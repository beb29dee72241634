/** A name of code as addresses, ids and attributes have it: "giftCardsButton" is "gift-cards-button". */
export function toKebabCase(name: string): string {
  return name.replace(/\B[A-Z]/g, '-$&').toLowerCase()
}
