import { call } from '../bridge/remote-function'
import { LatestOnly } from '../tools/latest-only'
import { waitAtMost } from '../tools/wait-at-most'
import { inNextFrame } from '../view/next-frame'

/** In ms: after this time the page shows, even if the backend hasn't answered. */
const TIMEOUT_MS = 5_000
const HIDDEN_CLASS = 'pm-left-by-shopper'

/**
 * After a step back, browsers show the earlier page as it was left, and the shopper may have signed out on another
 * device since then. So if this page shows what only the signed-in shopper may see, it stays hidden until `findShopper`
 * has found out who is signed in. By default, `findShopper` asks the frame with the shopper's account.
 */
export function hideUntilShopperIsKnown(
  showsPrivateData: () => boolean,
  findShopper: () => Promise<unknown> = () => call('Customer_checkSession'),
) {
  const { classList } = document.body
  const latestPageReturn = new LatestOnly()
  // This hides the page already when the shopper leaves it: at the return, browsers may draw it before they send
  // `pageshow`.
  addEventListener('pagehide', () => void classList.toggle(HIDDEN_CLASS, showsPrivateData()))
  addEventListener('pageshow', async ({ persisted }) => {
    if (!persisted) return
    const isLatest = latestPageReturn.start()
    await waitAtMost(TIMEOUT_MS, findShopper())
    // Waits for one more frame, in which the page is drawn for whoever is signed in now.
    inNextFrame(() => isLatest() && classList.remove(HIDDEN_CLASS))
  })
}
