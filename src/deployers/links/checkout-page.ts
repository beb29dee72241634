import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { shopLink } from './shop-link'

/**
 * Whether the site has its own checkout page: only sites that we host can have one. `isWanted` comes from the
 * site's configuration.
 */
export function hasCheckoutPage(isWanted?: boolean): boolean {
  return Boolean(isWanted) && isUnderPellmoraHosting()
}

/** Replaces this page in the browser's history: a step back must not offer again what has been bought. */
export function goToCheckoutPage(
  kind: 'event' | 'gift-card' | 'wine-club',
  id: unknown,
  merchantId?: string,
) {
  location.replace(shopLink('/checkout/', { [`${kind}-id`]: id, 'merchant-id': merchantId }))
}
