import { browserStorage } from '../../tools/browser-storage'

/** The site's storage has a text under this key, which changes at each sign-out. */
export const LAST_SIGN_OUT_KEY = 'pellmora-signed-out'

/**
 * Browsers keep a page that the shopper leaves, and show it again on the way back, with all that was on it and
 * in its scripts' memory. If a shopper has signed out meanwhile, such a page still has their name, address and
 * cards. So this hides the page at once, with its frames, and loads it again.
 */
export function reloadAfterSignOut() {
  const findLastSignOut = () => browserStorage.fetch(LAST_SIGN_OUT_KEY)
  const lastSignOut = findLastSignOut()
  addEventListener('pageshow', ({ persisted }) => {
    if (!persisted || findLastSignOut() === lastSignOut) return
    document.documentElement.style.display = 'none'
    location.reload()
  })
}
