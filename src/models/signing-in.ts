import { ownStorage } from '../tools/own-storage'

const UNTIL = 'pellmora-signing-in'

/** As long as anybody waits for an answer. Its page may be gone by then. */
const LONGEST = 120_000

/**
 * The backend may know her long before the answer comes here. A guest's cart that is stored meanwhile
 * would take the place of the one in her account, also from another window of ours.
 */
export async function whileSigningIn<Answer>(answer: Promise<Answer>): Promise<Answer> {
  ownStorage.store(UNTIL, `${Date.now() + LONGEST}`)
  try {
    return await answer
  } finally {
    endSignIn()
  }
}

/** Also for whoever finds her signed in after the page that waited for the answer was left. */
export const endSignIn = () => void ownStorage.store(UNTIL, '')

export const isSigningIn = () => Date.now() < Number(ownStorage.fetch(UNTIL))
