import { lateView } from '../../../pieces/late-view'
import { needed } from '../../../shopper/needed'
import { dressed } from '../../../tools/later-parts'

const screens = () => dressed(import('./store-screens'), 'styles/store_mobile_stores')

export const ChooseStore = lateView(async () => (await screens()).ChooseStore)

export async function changeStore() {
  ;(await needed(screens))?.showChangeStore()
}
