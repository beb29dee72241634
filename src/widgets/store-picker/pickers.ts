/** All pickers are in one late script, because they share most of their code. */
export { MultiStorePickerCurrentStoreWidget } from './current-store-card'
export { MultiStorePickerWidget } from './frame-picker'
export { MultiStorePickerInlineWidget } from './inline-picker'
