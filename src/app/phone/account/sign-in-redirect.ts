import { lazyService } from '../../../tools/lazy-service'
import { sameContent } from '../../../tools/same-content'
import type { HistoryEntryOf } from '../../../view/state-params'
import { appRouter, type PhoneScreens } from '../app-router'

type ScreenWithParams = Pick<HistoryEntryOf<PhoneScreens>, 'name' | 'params'>

export const SIGN_IN_SCREENS: readonly string[] = ['login', 'register']

/**
 * Remembers the target: the screen that opens after a sign-in. This is the screen for which the shopper had
 * to sign in, or else the screen from which they opened the sign-in.
 */
class SignInRedirect {
  private target?: ScreenWithParams

  setTarget(target: ScreenWithParams) {
    this.target = target
  }

  /**
   * Called after each change of the screen. When the sign-in opens, remembers the previous screen for later,
   * unless `setTarget` has already set one. When the sign-in closes, forgets that screen.
   */
  onScreenChange(to: ScreenWithParams, from?: ScreenWithParams) {
    if (!SIGN_IN_SCREENS.includes(to.name)) this.target = undefined
    else if (from && !SIGN_IN_SCREENS.includes(from.name)) this.target ??= from
  }

  /**
   * After a sign-in, opens the remembered screen, or else the profile. The back button there skips the
   * sign-in.
   */
  async leaveSignIn() {
    const router = appRouter()
    const { historyEntries, current } = router
    const target = this.target ?? { name: 'profile', params: {} }
    const previous = historyEntries[historyEntries.indexOf(current!) - 1]
    // If the target is the previous screen, the app goes back: the history shouldn't have the screen twice.
    if (previous?.name === target.name && sameContent(previous.params, target.params)) router.back()
    else await router.go(target.name, target.params as never, { replace: true })
  }
}

export const signInRedirect = lazyService(() => new SignInRedirect())
