import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import { needed } from '../shopper/needed'
import { said } from '../shopper/said'
import { waiting } from '../shopper/waiting'

/**
 * Goes before whatever is done in a shopper's name: a guest is asked to sign in. Answers whether
 * somebody is signed in then.
 */
export async function signedIn(merchantId: string): Promise<boolean> {
  const answer = await said(waiting(() => orvix().currentUser())).catch(() => undefined)
  // An answer that got lost makes nobody a guest.
  if (!answer || succeeded(answer)) return answer !== undefined
  const signIn = await needed(() => import('./login-or-register'))
  if (!signIn) return false
  return signIn.initiateLogin(merchantId).then(
    () => true,
    () => false,
  )
}
