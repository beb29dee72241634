import '../tools/late-scripts'
import { showRefusal } from './show-refusal'
import { withSpinner } from './with-spinner'

/**
 * Loads the script of a screen or dialog that the shopper has opened with a tap. If it doesn't load, she sees
 * an error message and can tap again:
 *
 *     (await loadForTap(() => import('./address-book')))?.openAddresses()
 */
export function loadForTap<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  return showRefusal(withSpinner(load)).catch(() => undefined)
}
