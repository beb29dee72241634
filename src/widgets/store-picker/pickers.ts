/** In one script, because they share most of it. */
export { MultiStorePickerCurrentStoreWidget } from './current-store-card'
export { MultiStorePickerWidget } from './frame-picker'
export { MultiStorePickerInlineWidget } from './inline-picker'
