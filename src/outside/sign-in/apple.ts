import { shellPlugin } from '../native-shell'

// Apple's numbers for what we ask to know about the shopper.
const NAME_SCOPE = 0
const EMAIL_SCOPE = 1

/**
 * Lets the shopper sign in with Apple, in the app on an iPhone. Resolves to Apple's answer, which the caller
 * sends to the backend as a whole.
 */
export async function signInWithApple(): Promise<object> {
  const apple = shellPlugin('apple')
  if (!apple) throw new Error('This device cannot sign in with Apple.')
  return apple.signIn([NAME_SCOPE, EMAIL_SCOPE])
}
