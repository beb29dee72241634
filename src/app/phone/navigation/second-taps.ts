import type { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'

/**
 * Whoever taps twice where one tap does means the button that she saw: the second tap is for nothing
 * that has come to its place since.
 */
export function ignoreSecondTaps(states: Pick<States<PhoneStates>, 'current'>) {
  let seen: unknown[] = []
  document.addEventListener(
    'click',
    event => {
      const before = seen
      seen = [states.current, (event.target as Element).closest('.pm-layer')]
      if (event.detail < 2 || seen.every((what, place) => what === before[place])) return
      seen = before
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
}
