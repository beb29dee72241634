/** Under these keys, the site's storage keeps the address for which the shopper wants to see a product's price. */
export const CHOSEN_ADDRESS_KEYS = {
  text: 'lastKnownLocation',
  record: 'lastKnownLocationObj',
  /** A digest of the home address that the shopper had when choosing another address. */
  replacedHome: 'lastKnownLocationNotHome',
} as const
