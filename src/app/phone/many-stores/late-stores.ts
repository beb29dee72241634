import { lateView } from '../../../pieces/late-view'
import { loadForTap } from '../../../shopper/load-for-tap'
import { withStyleSheet } from '../../../tools/late-scripts'

const screens = () => withStyleSheet(import('./store-screens'), 'styles/store_mobile_stores')

export const ChooseStore = lateView(async () => (await screens()).ChooseStore)

export async function openChangeStore() {
  ;(await loadForTap(screens))?.showChangeStore()
}
