import { browserStorage } from '../tools/browser-storage'
import { withTimeout } from '../tools/with-timeout'

/** Storage key of the time until which a sign-in counts as pending. */
const SIGN_IN_UNTIL_KEY = 'pellmora-signing-in'

/** Name of the lock that pending cart posts hold. */
const CART_POSTS_LOCK = 'pellmora-cart-under-way'

/** Timeout in ms of a sign-in, in case its page was closed before the answer. */
const SIGN_IN_TIMEOUT_MS = 120_000

/** In ms: a sign-in waits no longer than this for pending cart posts. */
const POSTS_TIMEOUT_MS = 4_000

/**
 * Runs a sign-in while no window of ours posts a cart.
 *
 * The backend signs the shopper in before its answer arrives here. If a guest's cart was posted in between,
 * it would replace the cart in the account. So the sign-in first waits for pending posts, and meanwhile
 * `isSigningIn()` holds back new ones, also in other windows.
 */
export async function runSignIn<Answer>(signIn: () => Promise<Answer>): Promise<Answer> {
  browserStorage.store(SIGN_IN_UNTIL_KEY, `${Date.now() + SIGN_IN_TIMEOUT_MS}`)
  try {
    await withTimeout(
      POSTS_TIMEOUT_MS,
      lock('exclusive', () => {}),
    )
    return await signIn()
  } finally {
    markSignInDone()
  }
}

/** To call with the answer of a cart post: a sign-in in any window waits for it. */
export function delaySignInUntil(answer: Promise<unknown>) {
  void lock('shared', () => answer).catch(() => {})
}

/** Rejects in browsers that refuse storage to a frame: they refuse locks, too. */
const lock = async (mode: LockMode, work: () => unknown) =>
  globalThis.navigator?.locks?.request(CART_POSTS_LOCK, { mode }, work)

/** To call also when a page finds the shopper signed in: the page of the sign-in may have been closed. */
export const markSignInDone = () => void browserStorage.store(SIGN_IN_UNTIL_KEY, '')

export const isSigningIn = () => Date.now() < Number(browserStorage.fetch(SIGN_IN_UNTIL_KEY))
