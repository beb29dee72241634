import type { MerchantRecord } from '../client/records/merchant'

const BAR_TYPES = ['drinking places (alcoholic beverages)', 'restaurants and other eating places']

/** The icon for a store: a glass for bars and restaurants, a house for shops. */
export function merchantTypeIcon({ merchant_type }: MerchantRecord): string {
  return BAR_TYPES.includes(merchant_type?.toLowerCase() ?? '') ? 'fa-glass' : 'fa-home'
}
