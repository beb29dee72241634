/** What she sees of the app's other stores comes together, and only in an app that has some. */
export { showChangeStore } from './change-store'
export { ChooseStore } from './choose-store'
