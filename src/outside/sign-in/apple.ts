import { shellPlugin } from '../native-shell'

// Apple's numbers for what the shopper lets us see.
const NAME_SCOPE = 0
const EMAIL_SCOPE = 1

/** Lets the shopper sign in with Apple, in the app on an iPhone. The whole answer goes to the backend. */
export async function signInWithApple(): Promise<object> {
  const apple = shellPlugin('apple')
  if (!apple) throw new Error('This device cannot sign in with Apple.')
  return apple.signIn([NAME_SCOPE, EMAIL_SCOPE])
}
