import type { MerchantRecord } from '../../../client/records/merchant'
import type { StoreCredit } from '../../../shopper/store-credit'

/** The shopper's credits at a store, like "5 / 10 Points" while she has less than the minimum to use them. */
export function getStoreCreditsText(credit: StoreCredit, store: MerchantRecord) {
  if (!credit.hasStoreCredit()) return undefined
  if (credit.canUseStoreCredits(store)) return credit.getStoreCreditFormatted(store)
  const minimum = credit.getMerchantMinimumStoreCreditFormatted(store)
  return `${credit.getStoreCreditFormatted(store, true)} / ${minimum}`
}
