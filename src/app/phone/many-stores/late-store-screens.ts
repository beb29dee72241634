/*
 * Fetches the store screens with their style sheet on demand, and opens the comparison only if
 * loading them under a spinner gave a result.
 */
import { lazyView } from '../../../pieces/lazy-view'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { withStyleSheet } from '../../../tools/late-scripts'

const loadStoreScreens = () =>
  withStyleSheet(import('./store-screens'), 'styles/store_mobile_stores')

export const StoreChooser = lazyView(async () => (await loadStoreScreens()).StoreChooser)

export async function openStoreComparison() {
  ;(await loadWithSpinner(loadStoreScreens))?.showChangeStore()
}
