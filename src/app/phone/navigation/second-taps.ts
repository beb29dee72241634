import type { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'

/**
 * From now on, ignores the second tap of a double tap if the first tap has changed the screen, or opened or
 * closed a pop-up. The second tap was meant for the old button, and would hit a new button in the same place.
 */
export function ignoreSecondTaps(router: Pick<Router<PhoneScreens>, 'current'>) {
  /** The screen of the last tap, and the pop-up or menu, if the tap was in one. */
  let lastTarget: unknown[] = []
  document.addEventListener(
    'click',
    event => {
      const targetBefore = lastTarget
      lastTarget = [router.current, (event.target as Element).closest('.pm-layer')]
      if (event.detail < 2 || lastTarget.every((place, index) => place === targetBefore[index]))
        return
      lastTarget = targetBefore
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
}
