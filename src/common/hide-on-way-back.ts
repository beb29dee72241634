import { call } from '../bridge/remote-function'
import { LatestOnly } from '../tools/latest-only'
import { waitAtMost } from '../tools/wait-at-most'
import { inNextFrame } from '../view/next-frame'

/** In ms: after this time the page shows, even if the backend hasn't answered. */
const TIMEOUT_MS = 5_000
const HIDDEN_CLASS = 'pm-left-by-shopper'

/**
 * On the way back to a page, browsers show it as it was left, and the shopper may have signed out on another device
 * since then. So if this page shows what only the signed-in shopper may see, it stays hidden until `findShopper` has
 * ended. By default, that asks the frame with the shopper's account.
 */
export function hideOnWayBack(
  showsShopper: () => boolean,
  findShopper: () => Promise<unknown> = () => call('Customer_checkSession'),
) {
  const { classList } = document.body
  const latestReturn = new LatestOnly()
  // The page is hidden when the shopper leaves it: browsers may draw it before they send `pageshow`.
  addEventListener('pagehide', () => void classList.toggle(HIDDEN_CLASS, showsShopper()))
  addEventListener('pageshow', async ({ persisted }) => {
    if (!persisted) return
    const isLatest = latestReturn.start()
    await waitAtMost(TIMEOUT_MS, findShopper())
    // By then, the page is drawn again for whoever is signed in now.
    inNextFrame(() => isLatest() && classList.remove(HIDDEN_CLASS))
  })
}
