import { storage } from '../../../common/storage-service'
import { customerService } from '../../../shopper/customer-service'
import { removeTypedDetails } from '../../../shopper/sign-up/sign-up-reason'
import { createSerialRunner } from '../../../tools/create-serial-runner'
import { inBackground } from '../../../tools/in-background'
import { waitAtMost } from '../../../tools/wait-at-most'
import { clearInAppCookies } from '../device/in-app-browser'
import { forgetCookies, saveCookies } from '../device/login-cookies'

/** The storage key of the last shopper's email. The sign-up form is already filled in with this email. */
const LAST_EMAIL_KEY = 'last_logged_in_email'

/** A sign-out waits at most this long for the phone to delete the saved login. */
const FORGET_TIMEOUT_MS = 3000

/** Runs saves and removals of cookies one after another. */
const runInTurn = createSerialRunner()

/**
 * From now on, saves each login on the phone, so that the shopper is still signed in when the app starts
 * again. `onSignIn` is called after each sign-in.
 */
export function startSavingLogins(onSignIn: () => void) {
  let customerId: string | undefined
  customerService().onChange(customer => {
    if (customer?.id === customerId) return
    customerId = customer?.id
    if (!customer?.id) return
    inBackground(runInTurn(saveCookies))
    if (customer.email) inBackground(storage().store(LAST_EMAIL_KEY, customer.email))
    onSignIn()
  })
}

/** Deletes the login that `startSavingLogins` has saved on the phone. Called after a sign-out. */
export async function forgetLogin() {
  clearInAppCookies()
  const removals = [runInTurn(forgetCookies), removeTypedDetails()]
  await waitAtMost(FORGET_TIMEOUT_MS, Promise.allSettled(removals))
}
