import { storage } from '../../../common/storage-service'
import { customerService } from '../../../shopper/customer-service'
import { removeSignUpDetails } from '../../../shopper/sign-up/sign-up-reason'
import { inBackground } from '../../../tools/in-background'
import { oneAfterAnother } from '../../../tools/one-after-another'
import { withTimeout } from '../../../tools/with-timeout'
import { clearInAppBrowser } from '../device/in-app-browser'
import { forgetCookies, saveCookies } from '../device/login-cookies'

/** With it begins the sign-up. */
const EMAIL = 'last_logged_in_email'

/** She is signed out already: a phone that does not answer holds nobody up. */
const FORGOTTEN_WITHIN = 3000

const changes = oneAfterAnother()

/** The phone knows at the next start who has signed in, however she did. */
export function keepLogin(onSignIn: () => void) {
  let known: string | undefined
  customerService().onChange(customer => {
    const id = customer?.id
    if (id === known) return
    known = id
    if (!id) return
    inBackground(changes(saveCookies))
    if (customer.email) inBackground(storage().store(EMAIL, customer.email))
    onSignIn()
  })
}

/** For whoever signs out. A login that has only run out may come back at the next start. */
export async function forgetLogin() {
  clearInAppBrowser()
  const forgotten = [changes(forgetCookies), removeSignUpDetails()]
  await withTimeout(FORGOTTEN_WITHIN, Promise.allSettled(forgotten))
}
