import { getQueryStringParam } from '../../bridge/page/page-address'
import type { MerchantRecord } from '../../client/records/merchant'

/** The parameter with which a link names its store. */
const STORE_PARAM = 'merchant-id'

/** Shoppers can buy only from active stores. */
export function onlyActiveStores(stores: readonly MerchantRecord[]): MerchantRecord[] {
  return stores.filter(({ onboarding_state }) => onboarding_state === 'active')
}

interface StoreDecision {
  /** Undefined if neither the shopper nor the page's address has named a store. */
  store?: MerchantRecord
  /**
   * Whether the page can stay as it is. It has to load again if the shopper hasn't chosen a store before, or if
   * the page's address has the id of another store.
   */
  isPageForStore: boolean
}

/** Decides for which of a site's active stores a page is. */
export function decideStore(
  stores: readonly MerchantRecord[],
  chosenId: string | undefined,
  address: string,
): StoreDecision {
  const chosenStore = stores.find(({ id }) => id === chosenId)
  const linkedStore = stores.find(({ id }) => id === getQueryStringParam(STORE_PARAM, address))
  const onlyStore = stores.length === 1 ? stores[0] : undefined
  // The address has another store's id after a link to one of that store's products.
  const namesOtherStore = stores.some(store => store !== chosenStore && address.includes(store.id))
  return {
    store: onlyStore ?? linkedStore ?? chosenStore,
    isPageForStore: Boolean(chosenStore) && !namesOtherStore,
  }
}

/**
 * The parameter that names the event on the page. An event belongs to one store, while products have the same
 * id at all stores.
 */
const EVENT_PARAM_PATTERN = /([?&])event-id=[^&#]*&?/

/**
 * The address of the same page for another store: the new store's id replaces the ids of all `stores`. If the
 * address names an event, that parameter goes, because the new store doesn't sell the tickets.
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
