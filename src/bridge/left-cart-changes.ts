/**
 * The event that a merchant's page sends when the shopper leaves it. Each of our scripts there with a copy of the
 * cart then adds the changes that it hasn't sent to the cart yet to the list in the event's `detail`.
 */
export const LEAVE_EVENT = 'PM_leavePage'

/**
 * The key in the site's storage under which a merchant's page leaves changes for the cart of the next page:
 * the JSON of a `LeftCartChanges` in each line.
 */
export const LEFT_CHANGES_KEY = 'pellmora-cart-changes'

/**
 * What the shopper has changed on a page that they left before its cart had started. The loader that writes
 * this can be older than the cart's page that reads it, so the fields must not be renamed.
 */
export interface LeftCartChanges {
  /** When the shopper left the page, in ms since 1970. */
  leftAt: number
  /** The arguments of the calls that would have changed the cart, the oldest first. */
  requests: unknown[]
}
