import { ownStorage } from '../tools/own-storage'
import { withTimeout } from '../tools/with-timeout'

const UNTIL = 'pellmora-signing-in'

const UNDER_WAY = 'pellmora-cart-under-way'

/** As long as anybody waits for an answer. Its page may be gone by then. */
const LONGEST = 120_000

/** Nobody waits longer for a cart that is on its way before she is signed in. */
const ARRIVED_WITHIN = 4_000

/**
 * The backend may know her long before the answer comes here. A guest's cart that is stored meanwhile
 * would take the place of the one in her account, also from another window of ours.
 */
export async function runSignIn<Answer>(signIn: () => Promise<Answer>): Promise<Answer> {
  ownStorage.store(UNTIL, `${Date.now() + LONGEST}`)
  try {
    await withTimeout(
      ARRIVED_WITHIN,
      lock('exclusive', () => {}),
    )
    return await signIn()
  } finally {
    markSignInDone()
  }
}

/** A cart is on its way: whoever signs in waits for it, in whatever window that is. */
export function delaySignInUntil(answer: Promise<unknown>) {
  void lock('shared', () => answer).catch(() => {})
}

/** Browsers that refuse storage to a frame refuse this, too. */
const lock = async (mode: LockMode, work: () => unknown) =>
  globalThis.navigator?.locks?.request(UNDER_WAY, { mode }, work)

/** Also for whoever finds her signed in after the page that waited for the answer was left. */
export const markSignInDone = () => void ownStorage.store(UNTIL, '')

export const isSigningIn = () => Date.now() < Number(ownStorage.fetch(UNTIL))
