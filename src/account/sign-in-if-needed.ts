import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import { loadForTap } from '../shopper/load-for-tap'
import { showRefusal } from '../shopper/show-refusal'
import { withSpinner } from '../shopper/with-spinner'

/**
 * To be called before an action that needs a signed-in shopper. Asks a guest to sign in, unless `isWanted`
 * says by then that the action is no longer wanted. Answers whether somebody is signed in.
 */
export async function signInIfNeeded(merchantId: string, isWanted = () => true): Promise<boolean> {
  const answer = await showRefusal(withSpinner(() => orvix().currentUser())).catch(() => undefined)
  // After a lost answer it is unknown whether the shopper is a guest.
  if (!answer || succeeded(answer)) return answer !== undefined
  const signIn = await loadForTap(() => import('./login-or-register'))
  if (!signIn || !isWanted()) return false
  return signIn.initiateLogin(merchantId).then(
    () => true,
    () => false,
  )
}
