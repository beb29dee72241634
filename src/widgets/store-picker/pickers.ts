/** The build makes one script of all pickers, because they share most of their code. */
export { MultiStorePickerCurrentStoreWidget } from './current-store-card'
export { MultiStorePickerWidget } from './frame-picker'
export { MultiStorePickerInlineWidget } from './inline-picker'
