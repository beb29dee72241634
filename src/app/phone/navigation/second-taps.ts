import type { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'

/**
 * From now on, ignores the second tap of a double tap if the first tap has changed the screen or a layer on
 * it. The second tap was meant for the old button, and would hit a new button in the same place.
 */
export function ignoreSecondTaps(router: Pick<Router<PhoneScreens>, 'current'>) {
  /** The screen and the layer of the last tap. */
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
