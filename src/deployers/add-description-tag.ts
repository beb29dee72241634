/*
 * Fetches the store from the backend and builds the page's description from its full address.
 */
import { addMetaTag } from '../bridge/page/document-head'
import { errorLog } from '../bridge/page/log'
import { call } from '../bridge/remote-function'

/** Adds a description of the store for search engines. */
export async function addDescriptionTag(merchantId: string) {
  // A failed request becomes undefined, so it ends in the log message below, not in a rejection.
  const store = await call('SDK_getSlimMerchant', merchantId).catch(() => undefined)
  const address = store?.address?.full_address
  if (!address) return errorLog("Can't inject tags: ", 'the store has no address')
  const content = `A wines and spirits store located in ${address}`
  addMetaTag(document, { name: 'name', value: 'description', content })
}
