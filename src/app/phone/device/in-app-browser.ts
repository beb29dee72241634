import { type NativeShell, shellPlugin } from '../../../outside/native-shell'

/** Other networks' sign-ins ask for these: the shopper would be signed out wherever she was signed in. */
const CLEARING = ['clearsessioncache=yes', 'clearcache=yes']

type Open = NonNullable<NativeShell['inAppBrowser']>['open']
let ownOpen: Open | undefined

/** Whatever opens a window opens it in the phone's own way, and keeps what she has there. */
export function useInAppBrowser() {
  const browser = shellPlugin('inAppBrowser')
  if (!browser) return
  const { open } = browser
  ownOpen = open
  browser.open = (address, target, options) => {
    // The phone knows pairs only, while a browser's options may be single words.
    const kept = options.split(',').filter(one => one.includes('=') && !CLEARING.includes(one))
    return open(address, target, kept.join())
  }
  window.open = (address = '', target = '_blank', options = '') =>
    browser.open(String(address), target, options) as Window
}

/** Pages that she has opened from the app know her no longer. */
export function clearInAppBrowser() {
  const page = ownOpen?.('', '_blank', [...CLEARING, 'hidden=yes'].join())
  setTimeout(() => page?.close(), 100)
}
