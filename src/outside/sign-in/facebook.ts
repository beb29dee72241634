import { hasNativeShell } from '../../tools/native-shell'
import { settings } from '../../tools/settings'
import { askOutsideService } from '../ask-outside-service'
import { loadOutsideScript } from '../load-outside-script'
import { shellPlugin } from '../native-shell'

/** What the backend needs to sign in a shopper with Facebook. */
interface FacebookAuthorisation {
  accessToken: string
}

interface FacebookSdk {
  init(options: {
    appId: string
    /** Whether the script finds out, as soon as it has loaded, if the visitor is signed in at Facebook. */
    status: boolean
    /** Whether the script keeps the sign-in in a cookie. */
    cookie: boolean
    /** Whether the script draws Facebook's own buttons on the page. */
    xfbml: boolean
    version: string
  }): void
  login(
    callback: (answer: { authResponse?: FacebookAuthorisation | null }) => void,
    options: { scope: string },
  ): void
}

declare global {
  interface Window {
    FB?: FacebookSdk
  }
}

let isInitialised = false

/**
 * Loads Facebook's script. Call this when the sign-in button shows: browsers open Facebook's window only
 * right after the tap, when it is too late to load a script.
 */
export async function prepareFacebookSignIn(): Promise<void> {
  if (hasNativeShell() || isInitialised) return
  await loadOutsideScript({
    id: 'facebook-jssdk',
    address: settings.facebookScript,
    isLoaded: () => window.FB !== undefined,
    errorText: 'Facebook cannot be reached. Please check your connection and try again.',
  })
  window.FB?.init({
    appId: settings.facebookAppId,
    status: true,
    cookie: true,
    xfbml: true,
    version: 'v2.4',
  })
  isInitialised = true
}

/** Lets the shopper sign in at Facebook. Resolves to undefined if they cancel. */
export async function signInWithFacebook(): Promise<FacebookAuthorisation | undefined> {
  if (hasNativeShell()) {
    const answer = await shellPlugin('facebook')?.signIn(['email', 'public_profile'])
    if (answer) return answer.authResponse
    throw new Error('This device cannot sign in with Facebook.')
  }
  await prepareFacebookSignIn()
  return askOutsideService(resolve => {
    window.FB?.login(({ authResponse }) => resolve(authResponse ?? undefined), { scope: 'email' })
  })
}
