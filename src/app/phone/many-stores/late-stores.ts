import { lateView } from '../../../pieces/late-view'
import { needed } from '../../../shopper/needed'
import { bringSheet } from '../../../tools/later-parts'

const screens = async () => {
  const [arrived] = await Promise.all([
    import('./store-screens'),
    bringSheet('styles/store_mobile_stores'),
  ])
  return arrived
}

export const ChooseStore = lateView(async () => (await screens()).ChooseStore)

export async function changeStore() {
  ;(await needed(screens))?.showChangeStore()
}
