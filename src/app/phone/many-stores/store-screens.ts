/**
 * The screens that only apps with several stores need. They share one script, which other apps never load.
 */
export { showChangeStore } from './change-store'
export { ChooseStore } from './choose-store'
