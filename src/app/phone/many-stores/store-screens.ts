/** One late script for all screens that only apps with several stores need. */
export { showChangeStore } from './change-store'
export { ChooseStore } from './choose-store'
