import { watchSession, withRetries } from '../../../account/customer-profile-session'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { inBackground } from '../../../tools/in-background'
import { phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { SIGN_IN_SCREENS, signInRedirect } from './sign-in-redirect'

/** Finds out who is signed in, from the last time or by another tab. */
export const findSignedInShopper = withRetries(async (storeId: string) => {
  const customer = await loginService().cookieLogin(storeId)
  // She may have been asked to sign in meanwhile.
  const isAsked = SIGN_IN_SCREENS.includes(phoneStates().current?.name ?? '')
  if (customer && isAsked) inBackground(signInRedirect().leaveSignIn())
  return customer
})

/** Notices when the shopper's login has run out, or another tab has signed her in or out. */
export function followSession() {
  const tellOtherTabs = watchSession(() => findSignedInShopper(currentStore().merchant.id))
  const shopper = customerService()
  let whose: string | undefined
  shopper.onChange(customer => {
    if (shopper.whoIsIt() === 'not known yet') return
    const now = customer?.id ?? 'nobody'
    if (whose && whose !== now) tellOtherTabs()
    whose = now
  })
}
