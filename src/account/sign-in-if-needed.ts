import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import { loadForTap } from '../shopper/load-for-tap'
import { showRefusal } from '../shopper/show-refusal'
import { withSpinner } from '../shopper/with-spinner'

/**
 * Goes before whatever is done in a shopper's name: a guest is asked to sign in, if that `isWanted` still
 * once it is known that she has to. Answers whether somebody is signed in then.
 */
export async function signInIfNeeded(merchantId: string, isWanted = () => true): Promise<boolean> {
  const answer = await showRefusal(withSpinner(() => orvix().currentUser())).catch(() => undefined)
  // An answer that got lost makes nobody a guest.
  if (!answer || succeeded(answer)) return answer !== undefined
  const signIn = await loadForTap(() => import('./login-or-register'))
  if (!signIn || !isWanted()) return false
  return signIn.initiateLogin(merchantId).then(
    () => true,
    () => false,
  )
}
