import { sameContent } from '../../../tools/same-content'
import { service } from '../../../tools/service'
import type { VisitOf } from '../../../view/state-params'
import { type PhoneStates, phoneStates } from '../phone-states'

type Visit = Pick<VisitOf<PhoneStates>, 'name' | 'params'>

export const SIGN_IN_SCREENS: readonly string[] = ['login', 'register']

/** Leads whoever has signed in to where she was going, or back to where she was. */
class SignInRedirect {
  private next?: Visit

  /** She is asked to sign in on her way to this screen. */
  setTarget(next: Visit) {
    this.next = next
  }

  /** Follows every step that she takes. */
  follow(to: Visit, from?: Visit) {
    const isAsked = SIGN_IN_SCREENS.includes(to.name)
    if (!isAsked) this.next = undefined
    else if (from && !SIGN_IN_SCREENS.includes(from.name)) this.next ??= from
  }

  /** The sign-in leaves no trace on the way back. */
  async leaveSignIn() {
    const states = phoneStates()
    const { visits, current } = states
    const next = this.next ?? { name: 'profile', params: {} }
    const before = visits[visits.indexOf(current!) - 1]
    if (before?.name === next.name && sameContent(before.params, next.params)) states.back()
    else await states.go(next.name, next.params as never, { replace: true })
  }
}

export const signInRedirect = service(() => new SignInRedirect())
