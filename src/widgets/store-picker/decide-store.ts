import { getQueryStringParam } from '../../bridge/page/page-address'
import type { MerchantRecord } from '../../client/records/merchant'

/** A link may name the store for which it was made. */
const LINKED = 'merchant-id'

/** Only these can be bought from. */
export function activeStores(stores: readonly MerchantRecord[]): MerchantRecord[] {
  return stores.filter(({ onboarding_state }) => onboarding_state === 'active')
}

interface Decision {
  /** Nothing, where neither the shopper nor the page's address has named one. */
  store?: MerchantRecord
  /** The page is for this store already. */
  isAlreadyShown: boolean
}

/** For which of a site's active stores a page is. */
export function decideStore(
  stores: readonly MerchantRecord[],
  chosenId: string | undefined,
  address: string,
): Decision {
  const chosen = stores.find(({ id }) => id === chosenId)
  const linked = stores.find(({ id }) => id === getQueryStringParam(LINKED, address))
  const only = stores.length === 1 ? stores[0] : undefined
  // A link to another store's bottles leads to the same ones at her own.
  const isForAnother = stores.some(store => store !== chosen && address.includes(store.id))
  return { store: only ?? linked ?? chosen, isAlreadyShown: Boolean(chosen) && !isForAnother }
}

/** Which event is open. A bottle has the same id at every store. */
const EVENT = /([?&])event-id=[^&#]*&?/

/** The same page for another store. That one has no tickets for an event of the last one. */
export function addressForStore(
  storeId: string,
  stores: readonly MerchantRecord[],
  address: string,
) {
  if (!stores.length) return address
  const next = address.replace(new RegExp(stores.map(({ id }) => id).join('|'), 'gi'), storeId)
  return next === address ? address : next.replace(EVENT, '$1')
}

/** The same, for a browser that remembers nothing: then the address has to. */
export function addressNamingStore(storeId: string, address: string): string {
  const param = new RegExp(`([&?#!]${LINKED}=)[^&?#]*`)
  if (param.test(address)) return address.replace(param, `$1${storeId}`)
  const [page = '', ...hash] = address.split(/(?=#)/)
  return `${page}${page.includes('?') ? '&' : '?'}${LINKED}=${storeId}${hash.join('')}`
}
