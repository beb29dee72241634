import { lateClass } from '../late-class'

/** These classes load late, because only sites with several stores use them. */
const pickers = () => import('./pickers')
const METHODS = ['setCurrentStore', 'showInitialSelection', 'showStores', 'hideStores'] as const

export const MultiStorePickerWidget = lateClass(
  async () => (await pickers()).MultiStorePickerWidget,
  METHODS,
)
export const MultiStorePickerInlineWidget = lateClass(
  async () => (await pickers()).MultiStorePickerInlineWidget,
  METHODS,
)
export const MultiStorePickerCurrentStoreWidget = lateClass(
  async () => (await pickers()).MultiStorePickerCurrentStoreWidget,
  ['onChangeStore'],
)
