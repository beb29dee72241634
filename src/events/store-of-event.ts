import type { EventRecord } from '../client/records/event'
import { sameId } from '../tools/same-id'

/**
 * Finds the store of a site that sells an event's tickets. The event's record has this store's address or
 * name. If no store fits, the page's store is preferred, and otherwise the first that takes part.
 */
export function storeOfEvent(
  { participating_merchants, address, store_name }: EventRecord,
  siteStoreIds: readonly string[],
  pageStoreId: string,
): string {
  const isOfSite = ({ id }: { id: string }) => siteStoreIds.some(own => sameId(own, id))
  const stores = (participating_merchants ?? []).filter(isOfSite)
  const store =
    stores.find(store => address && store.address === address) ??
    stores.find(({ name }) => store_name && name === store_name) ??
    stores.find(({ id }) => sameId(id, pageStoreId)) ??
    stores[0]
  return store?.id ?? pageStoreId
}
