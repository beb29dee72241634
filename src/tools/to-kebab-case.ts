/** Converts a name for URLs, ids and attributes: "giftCardsButton" becomes "gift-cards-button". */
export function toKebabCase(name: string): string {
  return name.replace(/\B[A-Z]/g, '-$&').toLowerCase()
}
