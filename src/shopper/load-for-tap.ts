import '../tools/late-scripts'
import { showRefusal } from './show-refusal'
import { withSpinner } from './with-spinner'

/**
 * Brings what a tap opens, where that has a script of its own. When it doesn't come the shopper is
 * told, and may tap again:
 *
 *     (await needed(() => import('./address-book')))?.openAddresses()
 */
export function loadForTap<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  return showRefusal(withSpinner(load)).catch(() => undefined)
}
