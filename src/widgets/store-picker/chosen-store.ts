import { setCookie } from '../../bridge/page/cookies'
import { register } from '../../bridge/remote-function'
import { ownStorage } from '../../tools/own-storage'

/** Sites' own servers read the choice in the cookie of this name. */
const CURRENT_MERCHANT_STORAGE_KEY = 'pm_currentMerchantId'

/** The id of the store from which the shopper buys on a site of several. */
export function chosenStore(): string | undefined {
  return ownStorage.fetch(CURRENT_MERCHANT_STORAGE_KEY) || undefined
}

/** Answers whether the browser keeps it for the next page. */
export function rememberStore(id: string): boolean {
  setCookie(CURRENT_MERCHANT_STORAGE_KEY, id)
  return ownStorage.store(CURRENT_MERCHANT_STORAGE_KEY, id)
}

/** Where a page has bottles of many stores, the next one begins with the cart that she has filled. */
export function rememberCartsStore() {
  register('Cart_cartContentChanged', async ({ products, merchant_id }) => {
    if (products?.length && merchant_id) rememberStore(merchant_id)
  })
}
