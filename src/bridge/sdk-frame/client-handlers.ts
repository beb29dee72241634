import { orvix } from '../../client/orvix'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handlers } from '../remote-function'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** Only in the SDK frame: the full address of the merchant's page. */
    originURL?: string
    /** Only in the SDK frame: whether the merchant's page itself sends the requests of all its frames. */
    useMainWindowForXHR?: boolean
  }
}

/**
 * Calls to the SDK frame that set or read for which site its backend client works: the site's key, the part
 * of the page that sends requests, and the backend's host. These handlers send no requests.
 */
export const siteIdentityHandlers: Handlers<
  'SDK_setAPIHost' | 'SDK_setClientOrigin' | 'SDK_getParams' | 'SDK_getApiHost'
> = {
  /** Sets which backend to use, and which window sends the requests. */
  SDK_setAPIHost({ currentUrl, origin, useOrigin, useMainWindowForXHR }) {
    const client = orvix()
    Object.assign(pellmoraWidget, { originURL: currentUrl, useMainWindowForXHR })
    if (useMainWindowForXHR)
      client._performAjaxCall = request => call('SDK_performAjaxCall', request)
    if (useOrigin && origin) client.setAPIHostByOrigin(origin)
    else client.setAPIHost(currentUrl)
  },
  SDK_setClientOrigin: origin => orvix().setClientOrigin(origin),
  /** What the backend clients of other frames need to know. */
  SDK_getParams() {
    const client = orvix()
    return {
      api_key: client.getAPIKey(),
      api_guid: client.getGUID(),
      api_host: client.getAPIHost(),
      client_origin: client.getClientOrigin(),
      use_main_window_for_xhr: pellmoraWidget.useMainWindowForXHR,
    }
  },
  SDK_getApiHost: () => orvix().getAPIHost(),
}

/**
 * Calls to the SDK frame that send a request to the backend. All windows of a merchant's page share the
 * backend client of that frame.
 */
export const backendHandlers: Handlers<
  'SDK_do' | 'SDK_doJSON' | 'SDK_locationData' | 'SDK_cookieCheck' | 'SDK_cookiesApproved'
> = {
  /** Sends a request for any kind of answer, like a web page. */
  SDK_do: ({ type, method, url, data }) => orvix()._do(type, method, url, data),
  /** Sends a request that the backend answers with JSON. */
  SDK_doJSON: ({ method, url, data, bypass_key }) => orvix()._doJSON(method, url, data, bypass_key),
  /** The backend's rough guess of the shopper's location. */
  SDK_locationData: () => orvix().locationData(),
  SDK_cookieCheck: stage => checkCookies(stage),
  SDK_cookiesApproved: () => checkCookies('approved'),
}

/** `init` and `verify` check whether the browser sends our cookies, `approved` reports the consent. */
function checkCookies(stage: 'init' | 'verify' | 'approved') {
  const status = orvix().cookieCheck(stage)
  return status.catch(() => null)
}
