import '../tools/late-scripts'
import { showRefusal } from './show-refusal'
import { withSpinner } from './with-spinner'

/**
 * Loads the script of what a tap opens. If that fails, the shopper is shown why and can tap again:
 *
 *     (await loadForTap(() => import('./address-book')))?.openAddresses()
 */
export function loadForTap<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  return showRefusal(withSpinner(load)).catch(() => undefined)
}
