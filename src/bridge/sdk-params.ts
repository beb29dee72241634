import type { ApiResult } from '../client/api-result'
import { orvix } from '../client/orvix'
import { call } from './remote-function'

/** The configuration of a store's pages, which the merchant's page keeps for all frames. */
const SHARED_PATHS = /web_header_categories\.json|web_categories\.json|web_data/

/**
 * Makes this frame's backend client act as the SDK frame's: same key, same GUID, same backend. What
 * the page has in its caches comes from there. A frame's page starts only after this.
 */
export async function syncSDKParams() {
  const params = await call('SDK_getParams')
  const client = orvix()
  client.setGUID(params.api_guid)
  client.setAPIKey(params.api_key)
  client.setAPIHostByOrigin(params.api_host)
  client.setClientOrigin(params.client_origin)

  if (params.use_main_window_for_xhr)
    client._performAjaxCall = request => call('SDK_performAjaxCall', request)

  const sendJSON = client._doJSON
  client._doJSON = (method, path, data, bypass_key) =>
    method.toUpperCase() === 'GET' && !bypass_key && SHARED_PATHS.test(path)
      ? (call('fetchAPIResource', { url: path, data }) as Promise<ApiResult>)
      : sendJSON(method, path, data, bypass_key)

  client.merchants.getDetails = async merchantId => {
    const merchant = await call('SDK_getMerchant', merchantId)
    return merchant
      ? { result: 0, data: { merchant } }
      : { result: 1, description: 'Failed retrieving the merchant' }
  }
}
