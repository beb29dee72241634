/**
 * The screens that only apps with several stores need. They share one script, which other apps never load.
 */

export { StoreChooser } from './store-chooser'
export { showChangeStore } from './store-comparison'
