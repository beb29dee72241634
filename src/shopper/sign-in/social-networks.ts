/*
 * Links each social network's name to its button title, an optional script loader and the function
 * that asks the shopper for credentials. The sign-in buttons look a network up by name, load its
 * script when they become visible, and call `requestCredentials` on a tap.
 */
import type { SignInData } from '../../models/sign-in'
import { signInWithApple } from '../../outside/sign-in/apple'
import { prepareFacebookSignIn, signInWithFacebook } from '../../outside/sign-in/facebook'
import { prepareGoogleSignIn, signInWithGoogle } from '../../outside/sign-in/google'

export type SocialNetworkName = 'google' | 'facebook' | 'apple'

interface SocialNetwork<Kind extends SocialNetworkName> {
  title: string
  /** Loads the network's script before its button is pressed. */
  loadScript?(): Promise<void>
  /** Opens the network's sign-in window. Facebook's answer is undefined if the shopper closes that window. */
  requestCredentials(): Promise<SignInData[Kind] | undefined>
}

/**
 * The mapped type ties each key to its own credentials, so an entry that returns another network's
 * data doesn't compile.
 */
export const SOCIAL_NETWORKS: { [Kind in SocialNetworkName]: SocialNetwork<Kind> } = {
  google: {
    title: 'Google',
    loadScript: prepareGoogleSignIn,
    requestCredentials: async () => ({ access_token: await signInWithGoogle() }),
  },
  facebook: {
    title: 'Facebook',
    loadScript: prepareFacebookSignIn,
    requestCredentials: () =>
      signInWithFacebook().catch((failure): never => {
        console.error('Failed connecting with facebook:', failure)
        // Thrown again after logging, so that the caller still sees the failure.
        throw failure
      }),
  },
  apple: {
    title: 'Apple',
    requestCredentials: () =>
      signInWithApple().catch((failure): never => {
        console.error('Failed connecting with Apple:', failure)
        throw new Error('Apple login has encountered an issue. Try to login again.')
      }),
  },
}
