import { LAST_SIGN_OUT_KEY } from '../../bridge/page/reload-after-sign-out'
import { storage } from '../../common/storage-service'
import { waitAtMost } from '../../tools/wait-at-most'
import type { CartService } from './cart-service'

/** In ms: a merchant's page may never answer if the browser blocks its storage. */
const STORAGE_TIMEOUT_MS = 5_000

const findLastSignOut = () => waitAtMost(STORAGE_TIMEOUT_MS, storage().fetch(LAST_SIGN_OUT_KEY))

/**
 * Browsers show a page again as it was left. From now on, the cart then takes over what the shopper has changed
 * on other pages. After a sign-out it doesn't: the page is about to load again, and would only bring the bottles
 * of the shopper who has signed out into the next one's cart.
 */
export function catchUpOnWayBack(cartService: CartService) {
  const lastSignOut = findLastSignOut()
  addEventListener('pageshow', async ({ persisted }) => {
    if (persisted && (await findLastSignOut()) === (await lastSignOut)) cartService.catchUp()
  })
}
