import type { MerchantRecord } from '../client/records/merchant'

/** The ids of a site's stores, each as it stands in the site's configuration or by itself. */
export function storeIds(
  stores: readonly (MerchantRecord | { merchant: MerchantRecord })[] = [],
): string[] {
  return stores.map(store => ('merchant' in store ? store.merchant.id : store.id))
}

/** Merchants' code may name a store by its id alone. */
export function storeIdOf(store: MerchantRecord | string): string {
  return typeof store === 'string' ? store : store.id
}
