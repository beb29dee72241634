import { type NativeShell, shellPlugin } from '../../../outside/native-shell'

/**
 * Options with which the shell's browser deletes all its cookies. The scripts of social sign-ins open their
 * page with these options, and would sign the shopper out of every page that she has opened from the app.
 */
const CLEARING_OPTIONS = ['clearsessioncache=yes', 'clearcache=yes']

type Open = NonNullable<NativeShell['inAppBrowser']>['open']
let originalOpen: Open | undefined

/** Makes `window.open` open pages in the native shell's browser, without options that delete its cookies. */
export function replaceWindowOpen() {
  const browser = shellPlugin('inAppBrowser')
  if (!browser) return
  const { open } = browser
  originalOpen = open
  browser.open = (address, target, options) => {
    // The shell understands only options like "location=yes", not single words.
    const allowed = options
      .split(',')
      .filter(option => option.includes('=') && !CLEARING_OPTIONS.includes(option))
    return open(address, target, allowed.join())
  }
  window.open = (address = '', target = '_blank', options = '') =>
    browser.open(String(address), target, options) as Window
}

/**
 * Deletes the cookies of the shell's browser, so that the next shopper isn't signed in there. The browser has
 * no function for that: it deletes them when a page opens with these options, here a hidden one.
 */
export function clearInAppCookies() {
  const page = originalOpen?.('', '_blank', [...CLEARING_OPTIONS, 'hidden=yes'].join())
  setTimeout(() => page?.close(), 100)
}
