import { browserStorage } from '../tools/browser-storage'
import { isSigningIn, markSignInDone } from './sign-in-lock'

/** The storage key of the shopper whom the backend has last recognised in this browser. */
const RECOGNIZED_SHOPPER_KEY = 'pellmora-shopper'

/**
 * The id of the shopper who is signed in in this browser, or '' for a guest, as far as any of our windows knows.
 * Undefined if the backend hasn't said that yet, and after a login has expired.
 */
export const recognizedShopper = (): string | undefined =>
  browserStorage.fetchRecord<{ id: string }>(RECOGNIZED_SHOPPER_KEY).id

/** To call after each sign-in and sign-out, before other windows learn of it. A guest's id is ''. */
export function rememberShopper(id?: string) {
  browserStorage.store(RECOGNIZED_SHOPPER_KEY, JSON.stringify({ id }))
}

/**
 * Asks the backend who is signed in, and remembers the answer. Like `ask`, this rejects with null if nobody is.
 * Any other failure says nothing about the shopper.
 */
export async function recognizeShopper<Shopper extends { id?: string }>(
  ask: () => Promise<Shopper>,
): Promise<Shopper> {
  const idBefore = recognizedShopper()
  const shopper = await ask().catch(failure => {
    if (failure !== null) throw failure
  })
  // An expired login leaves no id: the backend may have put the shopper's last changes into a guest's cart.
  const id = shopper ? shopper.id : idBefore ? undefined : ''
  const newestId = recognizedShopper()
  // Somebody has signed in or out in another window since the request.
  if (newestId !== idBefore && newestId !== id) return recognizeShopper(ask)
  // The page that began a sign-in may have been closed before the backend performed it.
  if (!shopper && isSigningIn()) throw new Error('A sign-in is still pending.')
  rememberShopper(id)
  markSignInDone()
  if (!shopper) throw null
  return shopper
}
