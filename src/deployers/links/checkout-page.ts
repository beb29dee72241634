import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { shopLink } from './shop-link'

/** Sites that we host may have a page where everything is paid. `isWanted` is what the site says. */
export function hasCheckoutPage(isWanted?: boolean): boolean {
  return Boolean(isWanted) && isUnderPellmoraHosting()
}

/** In place of the page before: what is bought there must not be offered again by a step back. */
export function goToCheckoutPage(
  kind: 'event' | 'gift-card' | 'wine-club',
  id: unknown,
  merchantId?: string,
) {
  location.replace(shopLink('/checkout/', { [`${kind}-id`]: id, 'merchant-id': merchantId }))
}
