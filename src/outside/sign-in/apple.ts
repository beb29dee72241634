import { shellPlugin } from '../native-shell'

const NAME = 0
const EMAIL = 1

/** Has the shopper sign in on an Apple phone, within the app only; the backend takes the whole answer. */
export async function signInWithApple(): Promise<object> {
  const apple = shellPlugin('apple')
  if (!apple) throw new Error('This device cannot sign in with Apple.')
  return apple.signIn([NAME, EMAIL])
}
