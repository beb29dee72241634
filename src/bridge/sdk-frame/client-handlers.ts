import { orvix } from '../../client/orvix'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handlers } from '../remote-function'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The full URL of the merchant's page. Only our hidden SDK frame on that page sets this. */
    originURL?: string
    /** Whether the merchant's page itself sends the requests of all frames. Only the SDK frame sets this. */
    useMainWindowForXHR?: boolean
  }
}

/**
 * Handlers that set or read how the SDK frame sends requests: for which site, and to which backend. They send
 * no requests themselves.
 */
export const requestSettingsHandlers: Handlers<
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
  /** Sets the name under which the backend records the next requests, like "app://storefront.12". */
  SDK_setClientOrigin: origin => orvix().setClientOrigin(origin),
  /** Returns the site's key, the backend's host and more, so that other frames can send requests. */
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

/** Handlers with which the SDK frame sends a request to the backend for another window. */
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

/**
 * With `init` the backend sets a cookie, and with `verify` it checks whether the browser sends this cookie.
 * `approved` tells the backend that the shopper has allowed our cookies.
 */
function checkCookies(stage: 'init' | 'verify' | 'approved') {
  const status = orvix().cookieCheck(stage)
  return status.catch(() => null)
}
