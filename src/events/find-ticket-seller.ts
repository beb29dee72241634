import type { EventRecord } from '../client/records/event'
import { sameId } from '../tools/same-id'

/**
 * Finds out which store of a site sells an event's tickets. Of the site's stores that take part in the event,
 * the store at the event's address comes first. Next are the store that the event names, and the page's own
 * store.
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
