import { browserStorage } from '../tools/browser-storage'
import { isSigningIn, markSignInDone } from './sign-in-lock'

/** The storage key of the shopper whom the backend has last recognised in this browser. */
const RECOGNIZED_SHOPPER_KEY = 'pellmora-shopper'

/**
 * The id of the shopper who is signed in in this browser, or '' for a guest, as far as any of our windows knows.
 * Undefined if the backend hasn't said that yet, and after a login has expired.
 */
export const recognizedShopperId = (): string | undefined =>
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
  const idBefore = recognizedShopperId()
  const shopper = await ask().catch(failure => {
    if (failure !== null) throw failure
  })
  // After an expired login, the id is undefined and not '': as the backend may have put the shopper's last changes into
  // a guest's cart, that cart still counts.
  const id = shopper ? shopper.id : idBefore ? undefined : ''
  const newestId = recognizedShopperId()
  // Somebody has signed in or out in another window since the request.
  if (newestId !== idBefore && newestId !== id) return recognizeShopper(ask)
  // A sign-in may still be on its way, even if its page is closed. Then "nobody" isn't certain.
  if (!shopper && isSigningIn()) throw new Error('A sign-in is still pending.')
  rememberShopper(id)
  markSignInDone()
  if (!shopper) throw null
  return shopper
}
