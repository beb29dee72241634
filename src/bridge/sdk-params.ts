import { type ApiResult, succeeded } from '../client/api-result'
import { type Orvix, orvix } from '../client/orvix'
import { unpackAnswer } from '../tools/unpack-answer'
import { call } from './remote-function'

/** The configuration of a store's pages, which the merchant's page keeps for all frames. */
const SHARED_PATHS = /web_header_categories\.json|web_categories\.json|web_data/

/** What the page's caches have refused. They keep that, too; whoever tries again wants a new answer. */
const refused = new Set<string>()

/**
 * Makes this frame's backend client act as the SDK frame's: same key, same GUID, same backend. What
 * the page has in its caches comes from there. A frame's page starts only after this.
 */
export async function syncSDKParams() {
  const client = orvix()
  const params = await takeIdentity(client)
  if (params.use_main_window_for_xhr)
    client._performAjaxCall = request => call('SDK_performAjaxCall', request)

  const sendJSON = client._doJSON
  client._doJSON = (method, path, data, bypass_key) => {
    const question = `${path}|${JSON.stringify(data)}`
    const isShared = method.toUpperCase() === 'GET' && !bypass_key && SHARED_PATHS.test(path)
    if (!isShared || refused.has(question)) return sendJSON(method, path, data, bypass_key)
    const pending = call('fetchAPIResource', { url: path, data, packed: true }).then(unpackAnswer)
    return (pending as Promise<ApiResult>).then(answer => {
      if (!succeeded(answer)) refused.add(question)
      return answer
    })
  }
}

/**
 * The same for a page of ours that stands in the merchant's page itself. Its requests leave from the
 * SDK frame, because only there they have the shopper's login.
 */
export async function askThroughSDKFrame() {
  const client = orvix()
  await takeIdentity(client)
  client._doJSON = (method, url, data, bypass_key) =>
    call('SDK_doJSON', { method, url, data, bypass_key })
}

async function takeIdentity(client: Orvix) {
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
