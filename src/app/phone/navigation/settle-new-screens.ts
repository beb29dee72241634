import { focusHeading } from '../../../common/focus-heading'
import { dismissLayersOfScreen } from '../../../pieces/layer'
import type { States } from '../../../view/states'
import { SIGN_IN_SCREENS } from '../account/sign-in-redirect'
import { preloadCartScreen, preloadOrderScreens } from '../phone-screens'
import type { PhoneStates } from '../phone-states'

/** What every new screen asks of the old one, and of whoever goes on without a finger. */
export function settleNewScreens(states: States<PhoneStates>) {
  // The way back keeps each visit, and must not keep the elements of a screen that is long gone.
  const focused = new WeakMap<object, WeakRef<Element>>()
  states.onStateChange((to, from) => {
    if (!from) return
    dismissLayersOfScreen()
    if (to.name === 'core.views') preloadCartScreen()
    if (to.name === 'checkout') preloadOrderScreens()
    if (document.activeElement) focused.set(from, new WeakRef(document.activeElement))
    const before = focused.get(to)?.deref() as HTMLElement | undefined
    requestAnimationFrame(() => {
      // A screen that comes back stands where she left it, and so does she. What asked her to sign in is gone.
      const isThere = before?.isConnected && before !== document.body && !before.closest('[hidden]')
      if (isThere && !SIGN_IN_SCREENS.includes(from.name)) before.focus({ preventScroll: true })
      else focusHeading()
    })
  })
}
