import { sameContent } from '../../../tools/same-content'
import { service } from '../../../tools/service'
import type { HistoryEntryOf } from '../../../view/state-params'
import { appNavigation, type PhoneStates } from '../phone-states'

type ScreenWithParams = Pick<HistoryEntryOf<PhoneStates>, 'name' | 'params'>

export const SIGN_IN_SCREENS: readonly string[] = ['login', 'register']

/** Remembers the screen that opens after a sign-in: the one that needed it, or the shopper's last screen. */
class SignInRedirect {
  private target?: ScreenWithParams

  /** Opens this screen after the sign-in. Called before the sign-in opens. */
  setTarget(target: ScreenWithParams) {
    this.target = target
  }

  /** Has to be called on each change of the screen. Forgets the target if the shopper leaves the sign-in. */
  updateTarget(to: ScreenWithParams, from?: ScreenWithParams) {
    if (!SIGN_IN_SCREENS.includes(to.name)) this.target = undefined
    else if (from && !SIGN_IN_SCREENS.includes(from.name)) this.target ??= from
  }

  /**
   * After a sign-in: opens the target or, without one, the profile. Removes the sign-in from the history,
   * which then has the target only once.
   */
  async goToTarget() {
    const states = appNavigation()
    const { entries, current } = states
    const target = this.target ?? { name: 'profile', params: {} }
    const last = entries[entries.indexOf(current!) - 1]
    if (last?.name === target.name && sameContent(last.params, target.params)) states.back()
    else await states.go(target.name, target.params as never, { replace: true })
  }
}

export const signInRedirect = service(() => new SignInRedirect())
