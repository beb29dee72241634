import '../tools/late-scripts'
import { withErrorMessage } from './with-error-message'
import { withSpinner } from './with-spinner'

/**
 * Loads the script of a screen or dialog that the shopper has opened with a tap. Meanwhile a spinner shows.
 * If the script doesn't load, the shopper sees an error message and can tap again:
 *
 *     (await loadWithSpinner(() => import('./profile/edit-profile')))?.editDateOfBirth(service)
 */
export function loadWithSpinner<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  return withErrorMessage(withSpinner(load)).catch(() => undefined)
}
