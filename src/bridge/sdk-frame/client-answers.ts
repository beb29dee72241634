import { orvix } from '../../client/orvix'
import { call, type Handlers } from '../remote-function'

let use_main_window_for_xhr: boolean | undefined

/** How the page around this frame wants its requests to go, and as whom they go: asks no backend. */
export const identityAnswers: Handlers<
  'SDK_setAPIHost' | 'SDK_setClientOrigin' | 'SDK_getParams' | 'SDK_getApiHost'
> = {
  SDK_setAPIHost({ currentUrl, origin, useOrigin, useMainWindowForXHR }) {
    const client = orvix()
    use_main_window_for_xhr = useMainWindowForXHR
    if (useMainWindowForXHR)
      client._performAjaxCall = request => call('SDK_performAjaxCall', request)
    if (useOrigin && origin) client.setAPIHostByOrigin(origin)
    else client.setAPIHost(currentUrl)
  },
  SDK_setClientOrigin: origin => orvix().setClientOrigin(origin),
  SDK_getParams() {
    const client = orvix()
    return {
      api_key: client.getAPIKey(),
      api_guid: client.getGUID(),
      api_host: client.getAPIHost(),
      client_origin: client.getClientOrigin(),
      use_main_window_for_xhr,
    }
  },
  SDK_getApiHost: () => orvix().getAPIHost(),
}

/** The one backend client of a merchant's page, lent to all of its windows. */
export const backendAnswers: Handlers<
  'SDK_do' | 'SDK_doJSON' | 'SDK_locationData' | 'SDK_cookieCheck' | 'SDK_cookiesApproved'
> = {
  SDK_do: ({ type, method, url, data }) => orvix()._do(type, method, url, data),
  SDK_doJSON: ({ method, url, data, bypass_key }) => orvix()._doJSON(method, url, data, bypass_key),
  SDK_locationData: () => orvix().locationData(),
  SDK_cookieCheck: stage => checkCookies(stage),
  SDK_cookiesApproved: () => checkCookies('approved'),
}

function checkCookies(stage: 'init' | 'verify' | 'approved') {
  const status = orvix().cookieCheck(stage)
  return status.catch(() => null)
}
