import { lazyClass } from '../lazy-class'

/** Only sites with several stores need these classes, so they load when a page first uses one. */
const loadPickers = () => import('./pickers')
const PICKER_METHODS = [
  'setCurrentStore',
  'showInitialSelection',
  'showStores',
  'hideStores',
] as const

/** Lets the shopper choose one of a site's stores, and shows the chosen store in a frame. */
export const MultiStorePickerWidget = lazyClass(
  async () => (await loadPickers()).MultiStorePickerWidget,
  PICKER_METHODS,
)
/** Like `MultiStorePickerWidget`, but shows the chosen store without a frame. */
export const MultiStorePickerInlineWidget = lazyClass(
  async () => (await loadPickers()).MultiStorePickerInlineWidget,
  PICKER_METHODS,
)
/** Shows the chosen store, with a button to change it. */
export const MultiStorePickerCurrentStoreWidget = lazyClass(
  async () => (await loadPickers()).MultiStorePickerCurrentStoreWidget,
  ['onChangeStore'],
)
