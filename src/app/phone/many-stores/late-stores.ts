/*
 * Fetches the store screens with their style sheet on demand; a tap for the comparison does
 * nothing more if `loadForTap()` yields nothing.
 */
import { lateView } from '../../../pieces/late-view'
import { loadForTap } from '../../../shopper/load-for-tap'
import { withStyleSheet } from '../../../tools/late-scripts'

const loadStoreScreens = () =>
  withStyleSheet(import('./store-screens'), 'styles/store_mobile_stores')

export const StoreChooser = lateView(async () => (await loadStoreScreens()).StoreChooser)

export async function openStoreComparison() {
  ;(await loadForTap(loadStoreScreens))?.showStoreComparison()
}
