import { lateClass } from '../late-class'

/** Only sites with several stores have these. */
const pickers = () => import('./pickers')
const WAYS = ['setCurrentStore', 'showInitialSelection', 'showStores', 'hideStores'] as const

export const MultiStorePickerWidget = lateClass(
  async () => (await pickers()).MultiStorePickerWidget,
  WAYS,
)
export const MultiStorePickerInlineWidget = lateClass(
  async () => (await pickers()).MultiStorePickerInlineWidget,
  WAYS,
)
export const MultiStorePickerCurrentStoreWidget = lateClass(
  async () => (await pickers()).MultiStorePickerCurrentStoreWidget,
  ['onChangeStore'],
)
