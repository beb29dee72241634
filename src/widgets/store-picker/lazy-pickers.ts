import { lazyClass } from '../lazy-class'

/** These classes load when a page first uses one of them, because only sites with several stores need them. */
const pickers = () => import('./pickers')
const PICKER_METHODS = [
  'setCurrentStore',
  'showInitialSelection',
  'showStores',
  'hideStores',
] as const

export const MultiStorePickerWidget = lazyClass(
  async () => (await pickers()).MultiStorePickerWidget,
  PICKER_METHODS,
)
export const MultiStorePickerInlineWidget = lazyClass(
  async () => (await pickers()).MultiStorePickerInlineWidget,
  PICKER_METHODS,
)
/** Shows the chosen store, with a button to change it. */
export const MultiStorePickerCurrentStoreWidget = lazyClass(
  async () => (await pickers()).MultiStorePickerCurrentStoreWidget,
  ['onChangeStore'],
)
