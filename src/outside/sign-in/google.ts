import { orvix } from '../../client/orvix'
import { format } from '../../tools/format'
import { inBackground } from '../../tools/in-background'
import { hasNativeShell } from '../../tools/native-shell'
import { settings } from '../../tools/settings'
import { askOutside } from '../ask-outside'
import { loadOutsideScript } from '../load-outside-script'
import { shellPlugin } from '../native-shell'

/** Google's sign-in platform, as far as we use it. */
interface GooglePlatform {
  load(module: 'auth2', callback: () => void): void
  auth2?: {
    init(options: { client_id: string; scope: string; cookie_policy: string }): GoogleAuth
    getAuthInstance(): GoogleAuth | null
  }
}

interface GoogleAuth {
  /** Yet it is no promise: an async function that gave it back would never end. */
  then(ready: () => void, failed: (failure: unknown) => void): void
  signIn(options: { scope: string; prompt: string }): Promise<{
    getAuthResponse(withToken: true): { access_token: string }
  }>
}

declare global {
  interface Window {
    gapi?: GooglePlatform
    loadGoogleJSSDK?: () => void
  }
}

const LONG = 10_000
const UNREACHABLE = 'it cannot be reached. Please check your connection and try again.'

/**
 * Brings in what signing in with Google needs on a web page. Done when the button is shown, because
 * browsers open the network's window only right after a tap.
 */
export async function prepareGoogle(): Promise<void> {
  if (hasNativeShell()) return
  // The platform wants a function to call when it is there.
  window.loadGoogleJSSDK ??= () => {}
  await loadOutsideScript({
    id: 'google-jssdk',
    address: settings.googleSignInScript,
    isLoaded: () => window.gapi !== undefined,
    failure: UNREACHABLE,
  })
  const platform = window.gapi!
  if (!platform.auth2)
    await askOutside<void>(resolve => platform.load('auth2', resolve), UNREACHABLE)
  if (platform.auth2?.getAuthInstance()) return
  await askOutside<void>((resolve, reject) => {
    const auth = platform.auth2!.init({
      client_id: settings.googleClientId,
      scope: 'profile email',
      cookie_policy: 'single_host_origin',
    })
    auth.then(() => resolve(), reject)
  }, UNREACHABLE)
}

/** Has the shopper choose a Google account; answers its access token. */
export function signInWithGoogle(): Promise<string> {
  return (hasNativeShell() ? throughShell() : throughPage()).catch((failure): never => {
    const reason = failure?.message ?? failure?.error ?? JSON.stringify(failure)
    throw new Error(format("We couldn't connect with Google, because: {0}", reason))
  })
}

async function throughPage() {
  await prepareGoogle()
  const report = setTimeout(reportSilence, LONG)
  const token = await askOutside<string>((resolve, reject) => {
    const options = { scope: 'email profile', prompt: 'select_account' }
    const signedIn = window.gapi!.auth2!.getAuthInstance()!.signIn(options)
    signedIn.then(user => resolve(user.getAuthResponse(true).access_token), reject)
  })
  clearTimeout(report)
  return token
}

/** In some browsers its window comes to nothing, without a word: the makers want to know how often. */
function reportSilence() {
  const where = { user_agent: navigator.userAgent, url_origin: document.URL }
  inBackground(orvix().widgetStat.error("Can't login to google", where))
}

async function throughShell() {
  const google = shellPlugin('google')
  if (!google) throw new Error('this device cannot do it.')
  const options = { scopes: 'email profile', webClientId: settings.googleClientId, offline: true }
  // The account of the last time is forgotten, so that the shopper may choose another one.
  await google
    .signInSilently(options)
    .then(() => google.disconnect())
    .catch(() => {})
  const { accessToken, serverAuthCode } = await google.signIn(options)
  return accessToken || serverAuthCode || ''
}
