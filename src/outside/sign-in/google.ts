import { orvix } from '../../client/orvix'
import { format } from '../../tools/format'
import { inBackground } from '../../tools/in-background'
import { hasNativeShell } from '../../tools/native-shell'
import { settings } from '../../tools/settings'
import { askOutsideService } from '../ask-outside-service'
import { loadOutsideScript } from '../load-outside-script'
import { shellPlugin } from '../native-shell'

/** The part of Google's sign-in script that we use. */
interface GooglePlatform {
  load(module: 'auth2', callback: () => void): void
  auth2?: {
    /** `scope` names what we want to know. `cookie_policy` says which sites can read Google's cookie. */
    init(options: { client_id: string; scope: string; cookie_policy: string }): GoogleAuth
    getAuthInstance(): GoogleAuth | null
  }
}

interface GoogleAuth {
  /**
   * Calls `ready` with this same object when the script is ready. Never return the object from an async
   * function: the function's promise would call `then` again and again, and never resolve.
   */
  then(ready: () => void, failed: (failure: unknown) => void): void
  signIn(options: { scope: string; prompt: string }): Promise<{
    getAuthResponse(withToken: true): { access_token: string }
  }>
}

declare global {
  interface Window {
    gapi?: GooglePlatform
    /** Google's script calls this function when it has loaded. The function itself loads nothing. */
    loadGoogleJSSDK?: () => void
  }
}

const SLOW_SIGN_IN_MS = 10_000
/** Completes the sentence "We couldn't connect with Google, because: …". */
const UNREACHABLE_TEXT = 'it cannot be reached. Please check your connection and try again.'

/**
 * Loads Google's sign-in script, on a web page. Call it when the button shows: browsers only open Google's
 * window right after a tap, so the script has to be there by then.
 */
export async function prepareGoogleSignIn(): Promise<void> {
  if (hasNativeShell()) return
  window.loadGoogleJSSDK ??= () => {}
  await loadOutsideScript({
    id: 'google-jssdk',
    address: settings.googleSignInScript,
    isLoaded: () => window.gapi !== undefined,
    errorText: UNREACHABLE_TEXT,
  })
  const platform = window.gapi!
  if (!platform.auth2)
    await askOutsideService<void>(resolve => platform.load('auth2', resolve), UNREACHABLE_TEXT)
  if (platform.auth2?.getAuthInstance()) return
  await askOutsideService<void>((resolve, reject) => {
    const auth = platform.auth2!.init({
      client_id: settings.googleClientId,
      scope: 'profile email',
      cookie_policy: 'single_host_origin',
    })
    auth.then(() => resolve(), reject)
  }, UNREACHABLE_TEXT)
}

/** Lets the shopper choose a Google account. Resolves to its access token, or to its `serverAuthCode`. */
export function signInWithGoogle(): Promise<string> {
  return (hasNativeShell() ? signInThroughApp() : signInOnPage()).catch((failure): never => {
    const reason = failure?.message ?? failure?.error ?? JSON.stringify(failure)
    throw new Error(format("We couldn't connect with Google, because: {0}", reason))
  })
}

async function signInOnPage() {
  await prepareGoogleSignIn()
  const reportTimer = setTimeout(reportSlowSignIn, SLOW_SIGN_IN_MS)
  const token = await askOutsideService<string>((resolve, reject) => {
    const options = { scope: 'email profile', prompt: 'select_account' }
    const signedIn = window.gapi!.auth2!.getAuthInstance()!.signIn(options)
    signedIn.then(user => resolve(user.getAuthResponse(true).access_token), reject)
  })
  clearTimeout(reportTimer)
  return token
}

/** Lets the backend count slow and failed sign-ins: in some browsers Google's window never answers. */
function reportSlowSignIn() {
  const details = { user_agent: navigator.userAgent, url_origin: document.URL }
  inBackground(orvix().widgetStat.error("Can't login to google", details))
}

async function signInThroughApp() {
  const google = shellPlugin('google')
  if (!google) throw new Error('this device cannot do it.')
  const options = { scopes: 'email profile', webClientId: settings.googleClientId, offline: true }
  // Google would use the last account again. After `disconnect`, the shopper can choose another one.
  await google
    .signInSilently(options)
    .then(() => google.disconnect())
    .catch(() => {})
  const { accessToken, serverAuthCode } = await google.signIn(options)
  return accessToken || serverAuthCode || ''
}
