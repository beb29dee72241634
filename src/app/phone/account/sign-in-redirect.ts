import { sameContent } from '../../../tools/same-content'
import { service } from '../../../tools/service'
import type { HistoryEntryOf } from '../../../view/state-params'
import { appNavigation, type PhoneStates } from '../phone-states'

type ScreenWithParams = Pick<HistoryEntryOf<PhoneStates>, 'name' | 'params'>

export const SIGN_IN_SCREENS: readonly string[] = ['login', 'register']

/**
 * Remembers the screen that opens after a sign-in: the screen that only signed-in shoppers may see, or the
 * screen from which the shopper opened the sign-in.
 */
class SignInRedirect {
  private target?: ScreenWithParams

  /** Opens this screen after the sign-in. Called before the sign-in opens. */
  setTarget(target: ScreenWithParams) {
    this.target = target
  }

  /**
   * Has to be called after each change of the screen. When the shopper opens the sign-in, remembers the
   * screen from which they come, unless a target is already set. When they leave the sign-in, forgets the
   * target.
   */
  rememberOrForgetTarget(to: ScreenWithParams, from?: ScreenWithParams) {
    if (!SIGN_IN_SCREENS.includes(to.name)) this.target = undefined
    else if (from && !SIGN_IN_SCREENS.includes(from.name)) this.target ??= from
  }

  /**
   * After a sign-in: opens the target or, without a target, the profile. "Back" then doesn't lead to the
   * sign-in. If the target is the screen before the sign-in, the app goes back there. Otherwise the history
   * would have the target twice.
   */
  async leaveSignIn() {
    const states = appNavigation()
    const { entries, current } = states
    const target = this.target ?? { name: 'profile', params: {} }
    const previous = entries[entries.indexOf(current!) - 1]
    if (previous?.name === target.name && sameContent(previous.params, target.params)) states.back()
    else await states.go(target.name, target.params as never, { replace: true })
  }
}

export const signInRedirect = service(() => new SignInRedirect())
