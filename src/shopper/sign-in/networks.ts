import type { SignInData } from '../../models/sign-in'
import { signInWithApple } from '../../outside/sign-in/apple'
import { prepareFacebook, signInWithFacebook } from '../../outside/sign-in/facebook'
import { prepareGoogle, signInWithGoogle } from '../../outside/sign-in/google'

export type NetworkName = 'google' | 'facebook' | 'apple'

interface Network<Kind extends NetworkName> {
  title: string
  /** Loads what its button needs, before the button is pressed. */
  prepare?(): Promise<void>
  /** What the network says of her; nothing when she gave up. */
  ask(): Promise<SignInData[Kind] | undefined>
}

/** Other makers' accounts with which shoppers sign in. */
export const NETWORKS: { [Kind in NetworkName]: Network<Kind> } = {
  google: {
    title: 'Google',
    prepare: prepareGoogle,
    ask: async () => ({ access_token: await signInWithGoogle() }),
  },
  facebook: {
    title: 'Facebook',
    prepare: prepareFacebook,
    ask: () =>
      signInWithFacebook().catch((failure): never => {
        console.error('Failed connecting with facebook:', failure)
        throw failure
      }),
  },
  apple: {
    title: 'Apple',
    ask: () =>
      signInWithApple().catch((failure): never => {
        console.error('Failed connecting with Apple:', failure)
        throw new Error('Apple login has encountered an issue. Try to login again.')
      }),
  },
}
