import { watchSession, withBackgroundRetries } from '../../../account/customer-profile-session'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'
import { SIGN_IN_SCREENS, signInRedirect } from './sign-in-redirect'

/** Signs the shopper in if they have signed in before: at an earlier start of the app, or in another tab. */
export const signInWithCookie = withBackgroundRetries(async (storeId: string) => {
  const customer = await loginService().cookieLogin(storeId)
  // While the request was pending, the app may have opened the sign-in, which is needless now.
  const isSignInShown = SIGN_IN_SCREENS.includes(appRouter().current?.name ?? '')
  if (customer && isSignInShown) inBackground(signInRedirect().leaveSignIn())
  return customer
})

/**
 * From now on, a sign-in or a sign-out in one tab of the browser applies in all tabs. If the shopper's login
 * expires, the app notices that and signs them out.
 */
export function shareSessionWithTabs() {
  const shopper = customerService()
  const tellOtherTabs = watchSession(
    () => signInWithCookie(currentStore().merchant.id),
    // The shop's own screens, like `core.product`, look the same for everybody.
    () => shopper.loggedIn() && !appRouter().current?.name.startsWith('core.'),
  )
  let lastId: string | undefined
  shopper.onChange(customer => {
    if (shopper.signInStatus() === 'unknown') return
    const id = customer?.id ?? 'nobody'
    if (lastId && lastId !== id) tellOtherTabs()
    lastId = id
  })
}
