import { orvix } from '../client/orvix'
import { needed } from '../shopper/needed'
import { waiting } from '../shopper/waiting'

/**
 * Goes before whatever is done in a shopper's name: a guest is asked to sign in. Answers whether
 * somebody is signed in then.
 */
export async function signedIn(merchantId: string): Promise<boolean> {
  const isIn = await ends(waiting(() => orvix().ifLoggedIn()))
  if (isIn) return true
  const signIn = await needed(() => import('./login-or-register'))
  return signIn !== undefined && ends(signIn.initiateLogin(merchantId))
}

/** Whether it does so well. */
function ends(work: Promise<unknown>): Promise<boolean> {
  return work.then(
    () => true,
    () => false,
  )
}
