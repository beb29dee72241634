import type { MerchantRecord } from '../client/records/merchant'

/** The ids of stores, given as records or as the entries of a site's configuration. */
export function storeIds(
  stores: readonly (MerchantRecord | { merchant: MerchantRecord })[] = [],
): string[] {
  return stores.map(store => ('merchant' in store ? store.merchant.id : store.id))
}

/** Merchants' own code may give a store's id in place of its record. */
export function storeIdOf(store: MerchantRecord | string): string {
  return typeof store === 'string' ? store : store.id
}
