import { browserStorage } from '../tools/browser-storage'
import { waitAtMost } from '../tools/wait-at-most'

/** The storage key of the time at which the pending sign-in will time out. */
const PENDING_SIGN_IN_KEY = 'pellmora-signing-in'

/** The name of the lock that a window holds while it posts a cart to the backend. */
const CART_POSTS_LOCK = 'pellmora-cart-under-way'

/** Timeout in ms of a sign-in, in case its page was closed before the answer. */
const SIGN_IN_TIMEOUT_MS = 120_000

/** Timeout in ms: a sign-in waits no longer than this for carts that are being posted. */
const MAX_SIGN_IN_DELAY_MS = 4_000

/**
 * Runs a sign-in while no window of ours posts a cart.
 *
 * The backend signs the shopper in before its answer arrives here. If a guest's cart was posted in between,
 * it would replace the cart in the account. So the sign-in first waits for pending posts, and meanwhile
 * `isSigningIn()` holds back new ones, also in other windows.
 */
export async function runSignIn<Answer>(signIn: () => Promise<Answer>): Promise<Answer> {
  browserStorage.store(PENDING_SIGN_IN_KEY, `${Date.now() + SIGN_IN_TIMEOUT_MS}`)
  try {
    await waitAtMost(
      MAX_SIGN_IN_DELAY_MS,
      lock('exclusive', () => {}),
    )
    return await signIn()
  } finally {
    markSignInDone()
  }
}

/** Makes sign-ins wait, in all windows, until the backend has answered a posted cart. */
export function delaySignInUntil(answer: Promise<unknown>) {
  void lock('shared', () => answer).catch(() => {})
}

/** Rejects in browsers that refuse locks to our frames on merchants' sites. */
const lock = async (mode: LockMode, work: () => unknown) =>
  globalThis.navigator?.locks?.request(CART_POSTS_LOCK, { mode }, work)

/**
 * Lets all windows post carts again after a sign-in. A page also calls this when it finds the shopper signed
 * in, because the page that began the sign-in may have been closed.
 */
export const markSignInDone = () => void browserStorage.store(PENDING_SIGN_IN_KEY, '')

/**
 * Whether a sign-in has begun and nobody knows its outcome. If its page was closed, this stays true until the backend
 * has said who is signed in.
 */
export const isSignInUnresolved = () => Boolean(browserStorage.fetch(PENDING_SIGN_IN_KEY))

/** Whether a sign-in may still be on its way to the backend. */
export function isSigningIn(): boolean {
  const remainingMs = Number(browserStorage.fetch(PENDING_SIGN_IN_KEY)) - Date.now()
  // More time remains only if somebody has set the device's clock back.
  return remainingMs > 0 && remainingMs <= SIGN_IN_TIMEOUT_MS
}
