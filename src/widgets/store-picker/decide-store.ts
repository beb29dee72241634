import { getQueryStringParam } from '../../bridge/page/page-address'
import type { MerchantRecord } from '../../client/records/merchant'

/** The parameter with which a link names its store. */
const STORE_PARAM = 'merchant-id'

/** Shoppers can buy only from active stores. */
export function activeStores(stores: readonly MerchantRecord[]): MerchantRecord[] {
  return stores.filter(({ onboarding_state }) => onboarding_state === 'active')
}

interface Decision {
  /** Undefined if neither the shopper nor the page's address has named a store. */
  store?: MerchantRecord
  /** Whether the page's address already fits this store. If not, the page has to load again. */
  isPageUpToDate: boolean
}

/** Decides for which of a site's active stores a page is. */
export function decideStore(
  stores: readonly MerchantRecord[],
  chosenId: string | undefined,
  address: string,
): Decision {
  const chosen = stores.find(({ id }) => id === chosenId)
  const linked = stores.find(({ id }) => id === getQueryStringParam(STORE_PARAM, address))
  const only = stores.length === 1 ? stores[0] : undefined
  // The address may have another store's id, as in a link to a product there. The page then loads again with
  // the right id.
  const isForAnother = stores.some(store => store !== chosen && address.includes(store.id))
  return { store: only ?? linked ?? chosen, isPageUpToDate: Boolean(chosen) && !isForAnother }
}

/**
 * The parameter that names an open event. An event belongs to one store, while products have the same id at
 * all stores.
 */
const EVENT_PARAM_PATTERN = /([?&])event-id=[^&#]*&?/

/**
 * The address of the same page for another store, whose id replaces all other stores' ids. An open event is
 * left out, because the new store doesn't sell its tickets.
 */
export function pageUrlForStore(
  storeId: string,
  stores: readonly MerchantRecord[],
  address: string,
) {
  if (!stores.length) return address
  const next = address.replace(new RegExp(stores.map(({ id }) => id).join('|'), 'gi'), storeId)
  return next === address ? address : next.replace(EVENT_PARAM_PATTERN, '$1')
}

/**
 * The same address with the store's id as a parameter, for browsers that can't store the shopper's choice.
 */
export function pageUrlWithStoreParam(storeId: string, address: string): string {
  const param = new RegExp(`([&?#!]${STORE_PARAM}=)[^&?#]*`)
  if (param.test(address)) return address.replace(param, `$1${storeId}`)
  const [page = '', ...hash] = address.split(/(?=#)/)
  return `${page}${page.includes('?') ? '&' : '?'}${STORE_PARAM}=${storeId}${hash.join('')}`
}
