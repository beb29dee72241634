import { lateClass } from '../late-class'

/** These classes load when a page first uses one of them, because only sites with several stores need them. */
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
/** Shows the chosen store, with a button to change it. */
export const MultiStorePickerCurrentStoreWidget = lateClass(
  async () => (await pickers()).MultiStorePickerCurrentStoreWidget,
  ['onChangeStore'],
)
