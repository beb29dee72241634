import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { shopLink } from './shop-link'

/**
 * Whether the site has its own checkout page. `isWanted` comes from the site's configuration, but only sites
 * that we host can have such a page.
 */
export function hasCheckoutPage(isWanted?: boolean): boolean {
  return Boolean(isWanted) && isUnderPellmoraHosting()
}

/**
 * Opens the site's checkout page, which replaces this page in the browser's history. Otherwise a step back
 * after the purchase would offer the same thing again.
 */
export function goToCheckoutPage(
  kind: 'event' | 'gift-card' | 'wine-club',
  id: unknown,
  merchantId?: string,
) {
  location.replace(shopLink('/checkout/', { [`${kind}-id`]: id, 'merchant-id': merchantId }))
}
