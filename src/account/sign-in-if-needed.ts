import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import { loadWithSpinner } from '../shopper/load-with-spinner'
import { withErrorMessage } from '../shopper/with-error-message'
import { withSpinner } from '../shopper/with-spinner'

/**
 * Asks a guest to sign in, before an action that needs a signed-in shopper. Returns whether the shopper is
 * signed in afterwards.
 */
export async function signInIfNeeded(
  merchantId: string,
  /** Called just before the sign-in opens. If it returns false, the sign-in doesn't open. */
  isWanted = () => true,
): Promise<boolean> {
  const answer = await withErrorMessage(withSpinner(() => orvix().currentUser())).catch(
    () => undefined,
  )
  // If the request failed, the shopper may not be signed in, so the caller must not start its action.
  if (!answer) return false
  if (succeeded(answer)) return true
  const signIn = await loadWithSpinner(() => import('./login-or-register'))
  if (!signIn || !isWanted()) return false
  return signIn.initiateLogin(merchantId).then(
    () => true,
    () => false,
  )
}
