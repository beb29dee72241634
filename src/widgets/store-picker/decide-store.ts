import { getQueryStringParam } from '../../bridge/page/page-address'
import type { MerchantRecord } from '../../client/records/merchant'

/** The parameter with which a link names its store. */
const STORE_PARAM = 'merchant-id'

/** Shoppers can buy only from active stores. */
export function onlyActiveStores(stores: readonly MerchantRecord[]): MerchantRecord[] {
  return stores.filter(({ onboarding_state }) => onboarding_state === 'active')
}

interface StoreDecision {
  /** Undefined if neither the shopper nor the page's URL has named a store. */
  store?: MerchantRecord
  /** Whether the page already shows this store. Otherwise it has to load again. */
  isPageForStore: boolean
}

/**
 * Finds the store that a page shows: the site's only store, or the one that a link names, or the shopper's
 * last choice.
 */
export function decideStore(
  stores: readonly MerchantRecord[],
  chosenId: string | undefined,
  address: string,
): StoreDecision {
  const chosenStore = stores.find(({ id }) => id === chosenId)
  const linkedStore = stores.find(({ id }) => id === getQueryStringParam(STORE_PARAM, address))
  const onlyStore = stores.length === 1 ? stores[0] : undefined
  // A link to a product has the id of the product's store: "#/widget/12/product/7".
  const namesOtherStore = stores.some(store => store !== chosenStore && address.includes(store.id))
  return {
    store: onlyStore ?? linkedStore ?? chosenStore,
    isPageForStore: Boolean(chosenStore) && !namesOtherStore,
  }
}

const EVENT_PARAM_PATTERN = /([?&])event-id=[^&#]*&?/

/**
 * The URL of the same page for another store: the new store's id replaces the ids of all `stores`. If there
 * were any, an event is removed, too, because only the old store sells its tickets.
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

/** Adds the store's id to a page's URL, for browsers that can't store the shopper's choice. */
export function pageUrlWithStoreParam(storeId: string, address: string): string {
  const param = new RegExp(`([&?#!]${STORE_PARAM}=)[^&?#]*`)
  if (param.test(address)) return address.replace(param, `$1${storeId}`)
  const [withoutHash = '', ...hash] = address.split(/(?=#)/)
  return `${withoutHash}${withoutHash.includes('?') ? '&' : '?'}${STORE_PARAM}=${storeId}${hash.join('')}`
}
