import type { EventRecord } from '../client/records/event'
import { sameId } from '../tools/same-id'

/**
 * Finds out which store of a site sells an event's tickets: the store whose address or name is in the event's
 * record. If no store fits, it is the page's own store, if that takes part in the event, and otherwise the
 * first store of the site that does.
 */
export function findTicketSeller(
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
