import { setCookie } from '../../bridge/page/cookies'
import { register } from '../../bridge/remote-function'
import { fetchAPI } from '../../bridge/resource-storage'
import { isNotFound } from '../../client/api-result'
import { browserStorage } from '../../tools/browser-storage'
import { waitAtMost } from '../../tools/wait-at-most'

/** The key of the chosen store's id in the browser's storage, and in a cookie for the sites' own servers. */
const CURRENT_MERCHANT_STORAGE_KEY = 'pm_currentMerchantId'
/** How long a page waits for the backend to say whether a store still exists, in ms. */
const STORE_CHECK_TIMEOUT_MS = 3000

/** On a site with several stores, the id of the one that the shopper has chosen. */
export function chosenStoreId(): string | undefined {
  return browserStorage.fetch(CURRENT_MERCHANT_STORAGE_KEY) || undefined
}

/** Remembers the chosen store for the next page. Returns false if the browser can't store it. */
export function rememberStore(id: string): boolean {
  setCookie(CURRENT_MERCHANT_STORAGE_KEY, id)
  return browserStorage.store(CURRENT_MERCHANT_STORAGE_KEY, id)
}

/**
 * For pages that sell products of many stores. When the cart changes and isn't empty, its store becomes the
 * chosen one, so that the next page shows this cart.
 */
export function rememberStoreOnCartChange() {
  register('Cart_cartContentChanged', async ({ products, merchant_id }) => {
    if (products?.length && merchant_id) rememberStore(merchant_id)
  })
}

/**
 * Forgets the chosen store if the platform no longer has it, because its cart would never load. The site's own
 * stores need no check.
 */
export async function forgetRemovedStore(siteStores: readonly string[]) {
  const id = chosenStoreId()
  if (!id || siteStores.includes(id)) return
  const request = fetchAPI(`merchants/${id}.json`, { without_root_container: true })
  const answer = await waitAtMost(STORE_CHECK_TIMEOUT_MS, request)
  if (isNotFound(answer)) rememberStore('')
}
