import { type NativeShell, shellPlugin } from '../../../outside/native-shell'

/**
 * Options that delete the browser's cookies. Social sign-ins ask for them, which would sign the shopper out
 * of all pages that she has opened from the app.
 */
const CLEARING_OPTIONS = ['clearsessioncache=yes', 'clearcache=yes']

type Open = NonNullable<NativeShell['inAppBrowser']>['open']
let originalOpen: Open | undefined

/** Makes `window.open` use the native shell's browser, without options that delete its cookies. */
export function useInAppBrowser() {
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

/** Deletes the cookies of the in-app browser, so that the next shopper isn't signed in there. */
export function clearInAppBrowser() {
  const page = originalOpen?.('', '_blank', [...CLEARING_OPTIONS, 'hidden=yes'].join())
  setTimeout(() => page?.close(), 100)
}
