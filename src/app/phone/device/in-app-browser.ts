import { type NativeShell, shellPlugin } from '../../../outside/native-shell'

/**
 * If a page opens with these options, the native shell's browser deletes all its cookies. Scripts of social
 * sign-ins pass these options, which would sign the shopper out of all other pages in that browser.
 */
const COOKIE_CLEARING_OPTIONS = ['clearsessioncache=yes', 'clearcache=yes']

/** The native shell's own function for opening a page. Unlike our replacement, it can delete cookies. */
let originalOpen: NonNullable<NativeShell['inAppBrowser']>['open'] | undefined

/** Makes `window.open` open pages in the native shell's browser, without `COOKIE_CLEARING_OPTIONS`. */
export function replaceWindowOpen() {
  const browser = shellPlugin('inAppBrowser')
  if (!browser) return
  const { open } = browser
  originalOpen = open
  browser.open = (address, target, options) => {
    // The shell understands only options like "location=yes", not single words.
    const allowed = options
      .split(',')
      .filter(option => option.includes('=') && !COOKIE_CLEARING_OPTIONS.includes(option))
    return open(address, target, allowed.join())
  }
  window.open = (address = '', target = '_blank', options = '') =>
    browser.open(String(address), target, options) as Window
}

/**
 * Deletes the cookies of the native shell's browser, so that the next shopper on this phone isn't signed in
 * there. Only a page that opens with `COOKIE_CLEARING_OPTIONS` does that, so a hidden page opens for a moment.
 */
export function clearInAppCookies() {
  const page = originalOpen?.('', '_blank', [...COOKIE_CLEARING_OPTIONS, 'hidden=yes'].join())
  setTimeout(() => page?.close(), 100)
}
