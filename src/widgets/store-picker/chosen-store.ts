import { setCookie } from '../../bridge/page/cookies'
import { register } from '../../bridge/remote-function'
import { fetchAPI } from '../../bridge/resource-storage'
import { API_ERROR, apiCodeMatch } from '../../client/api-result'
import { ownStorage } from '../../tools/own-storage'
import { withTimeout } from '../../tools/with-timeout'

/** Sites' own servers read the choice in the cookie of this name. */
const CURRENT_MERCHANT_STORAGE_KEY = 'pm_currentMerchantId'
/** A page waits no longer to hear whether a store is still there, in ms. */
const PATIENCE = 3000

/** The id of the store from which the shopper buys on a site of several. */
export function chosenStoreId(): string | undefined {
  return ownStorage.fetch(CURRENT_MERCHANT_STORAGE_KEY) || undefined
}

/** Answers whether the browser keeps it for the next page. */
export function rememberStore(id: string): boolean {
  setCookie(CURRENT_MERCHANT_STORAGE_KEY, id)
  return ownStorage.store(CURRENT_MERCHANT_STORAGE_KEY, id)
}

/** Where a page has bottles of many stores, the next one begins with the cart that she has filled. */
export function rememberStoreOfCart() {
  register('Cart_cartContentChanged', async ({ products, merchant_id }) => {
    if (products?.length && merchant_id) rememberStore(merchant_id)
  })
}

/**
 * Forgets a store that the platform no longer has: its cart would never come. A page may sell from
 * others than the site's own, so for those the backend has to tell.
 */
export async function forgetRemovedStore(siteStores: readonly string[]) {
  const id = chosenStoreId()
  if (!id || siteStores.includes(id)) return
  const question = fetchAPI(`merchants/${id}.json`, { without_root_container: true })
  const answer = await withTimeout(PATIENCE, question)
  if (apiCodeMatch(answer?.result, API_ERROR.mongoDocumentNotFoundError)) rememberStore('')
}
