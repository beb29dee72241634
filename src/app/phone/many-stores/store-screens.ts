/* Only apps with several stores load these screens, which share one script. */

export { StoreChooser } from './store-chooser'
export { showChangeStore } from './store-comparison'
