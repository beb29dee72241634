import { focusHeading } from '../../../common/focus-heading'
import { dismissLayersOfScreen } from '../../../pieces/layer'
import type { Router } from '../../../view/router'
import { SIGN_IN_SCREENS } from '../account/sign-in-redirect'
import type { PhoneScreens } from '../app-router'
import { preloadCartScreen, preloadOrderScreens } from '../phone-screens'

/**
 * From now on, each change of the screen closes the pop-ups and menus of the old screen, and moves the focus
 * to the new screen's title. If the shopper goes back, the focus returns to the element that they used last
 * on that screen.
 */
export function closePopupsAndMoveFocus(router: Router<PhoneScreens>) {
  /** The last focus in each history entry. Weak references don't keep removed elements in memory. */
  const focusedElements = new WeakMap<object, WeakRef<Element>>()
  router.onStateChange((to, from) => {
    if (!from) return
    dismissLayersOfScreen()
    if (to.name === 'core.views') preloadCartScreen()
    if (to.name === 'checkout') preloadOrderScreens()
    if (document.activeElement) focusedElements.set(from, new WeakRef(document.activeElement))
    const elementBefore = focusedElements.get(to)?.deref() as HTMLElement | undefined
    requestAnimationFrame(() => {
      const isStillShown =
        elementBefore?.isConnected &&
        elementBefore !== document.body &&
        !elementBefore.closest('[hidden]')
      // After a sign-in, nobody needs the button that has opened the sign-in, so the title gets the focus.
      if (isStillShown && !SIGN_IN_SCREENS.includes(from.name))
        elementBefore.focus({ preventScroll: true })
      else focusHeading()
    })
  })
}
