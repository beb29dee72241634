import type { MerchantRecord } from '../../../client/records/merchant'
import type { StoreCredit } from '../../../shopper/store-credit'

/**
 * The shopper's credits at a store, like "10 Points". As long as the credits are too few to be used, the text
 * also has the minimum, like "5 / 10 Points".
 */
export function getStoreCreditsText(credit: StoreCredit, store: MerchantRecord) {
  if (!credit.hasStoreCredit()) return undefined
  if (credit.canUseStoreCredits(store)) return credit.getStoreCreditFormatted(store)
  const minimum = credit.getMerchantMinimumStoreCreditFormatted(store)
  return `${credit.getStoreCreditFormatted(store, true)} / ${minimum}`
}
