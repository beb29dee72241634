import { type ApiResult, succeeded } from '../client/api-result'
import { type BackendClient, orvix } from '../client/orvix'
import { unpackBlob } from '../tools/unpack-blob'
import { call } from './remote-function'

/** The paths of requests whose answers the SDK frame keeps for all frames. */
const CACHED_PATHS_PATTERN = /web_header_categories\.json|web_categories\.json|web_data/

/** Failed requests. The SDK frame keeps refusals, so the next try goes directly to the backend. */
const failedRequests = new Set<string>()

/**
 * Prepares a widget's frame to send requests to the backend, before the widget starts there. The API key for
 * these requests comes from our hidden SDK frame.
 */
export async function syncSDKParams() {
  const client = orvix()
  const params = await setUpClient(client)
  if (params.use_main_window_for_xhr)
    client._performAjaxCall = request => call('SDK_performAjaxCall', request)

  const sendJSON = client._doJSON
  client._doJSON = (method, path, data, bypass_key) => {
    const request = `${path}|${JSON.stringify(data)}`
    const isShared =
      method.toUpperCase() === 'GET' && !bypass_key && CACHED_PATHS_PATTERN.test(path)
    if (!isShared || failedRequests.has(request)) return sendJSON(method, path, data, bypass_key)
    const pending = call('fetchAPIResource', { url: path, data, packed: true }).then(unpackBlob)
    return (pending as Promise<ApiResult>).then(answer => {
      if (!succeeded(answer)) failedRequests.add(request)
      return answer
    })
  }
}

/**
 * Prepares a widget without a frame to send requests to the backend. Our hidden SDK frame sends them, because
 * only requests of our frames carry the shopper's login.
 */
export async function routeRequestsToSDKFrame() {
  const client = orvix()
  await setUpClient(client)
  client._doJSON = (method, url, data, bypass_key) =>
    call('SDK_doJSON', { method, url, data, bypass_key })
}

async function setUpClient(client: BackendClient) {
  const params = await call('SDK_getParams')
  client.setGUID(params.api_guid)
  client.setAPIKey(params.api_key)
  client.setAPIHostByOrigin(params.api_host)
  client.setClientOrigin(params.client_origin)
  client.merchants.getDetails = async merchantId => {
    const merchant = await call('SDK_getMerchant', merchantId)
    return merchant
      ? { result: 0, data: { merchant } }
      : { result: 1, description: 'Failed retrieving the merchant' }
  }
  return params
}
