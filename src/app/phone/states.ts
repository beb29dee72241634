import { service } from '../../tools/service'
import type { States } from '../../view/states'
import type { PhoneStates } from './phone-states'

/** The app's screens, for whoever leads to one: `phoneStates().go('core.views')`. */
export const phoneStates = service<States<PhoneStates>>(() => {
  throw new Error('The app has not started yet.')
})
