import type { MerchantRecord } from '../../../client/records/merchant'
import type { StoreCredit } from '../../../shopper/store-credit'

/** What she has collected at a store and, while that is too little to pay with, how much it takes. */
export function getStoreCreditsText(credit: StoreCredit, store: MerchantRecord) {
  if (!credit.hasStoreCredit()) return undefined
  if (credit.canUseStoreCredits(store)) return credit.getStoreCreditFormatted(store)
  const minimum = credit.getMerchantMinimumStoreCreditFormatted(store)
  return `${credit.getStoreCreditFormatted(store, true)} / ${minimum}`
}
