/*
 * Answers two calls by asking the backend through `orvix()`: one finds the widget input kept for a
 * page's URL, the other the stores that offer given products. When the backend answers without
 * usable data, the caller gets undefined. Refusals are also logged, so the reason shows only in
 * the log. Store records pass through `toOfferingStore`, which tolerates missing parts and hands
 * on only a few fields.
 */
import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import { log } from '../page/log'
import type { Handlers } from '../remote-function'
import type { OfferingStore } from '../remote-functions'

/** Handlers that find out which products a merchant's page is about, and which stores sell these products. */
export const pageInfoHandlers: Handlers<'getWidgetInputData' | 'queryOfferingStores'> = {
  async getWidgetInputData(pageUrl) {
    log('Querying widget input for URL:', pageUrl)
    const { urlData } = orvix()
    const exists = await urlData.exists(pageUrl)
    // Only a literal true leads to the second request, so an unknown URL costs one request and not
    // two.
    if (!succeeded(exists) || exists.data !== true) {
      log("There's no input for the given URL")
      return undefined
    }
    const answer = await urlData.get(pageUrl)
    const input = answer.data?.widget_input
    if (!input) log('Failed getting widget input data:', answer)
    return input?.data
  },

  async queryOfferingStores(products) {
    if (!products) {
      log("Outer is ready, but there's no metadata.")
      return undefined
    }
    const answer = await orvix().merchants.offeringProduct(products)
    if (succeeded(answer)) return answer.data?.map(toOfferingStore)
    log('Backend return bad error code:', answer)
    return undefined
  },
}

function toOfferingStore(store: MerchantRecord): OfferingStore {
  const { id, name, address, app_info, delivery_areas } = store
  // The backend puts longitude first, so [-71.4, 41.8] becomes { lat: 41.8, lng: -71.4 }.
  const [lng, lat] = address?.location?.coordinates ?? []
  // Only the first ring of the first area is kept.
  const [area] = delivery_areas?.areas?.[0]?.coordinates ?? []
  return {
    id,
    name,
    address: address?.full_address,
    location: lng === undefined || lat === undefined ? undefined : { lat, lng },
    app_link: app_info?.unified_link,
    delivery_area: area?.map(([lng, lat]) => ({ lat, lng })),
  }
}
