import { orvix } from '../../client/orvix'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handlers } from '../remote-function'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** In the SDK frame: the address of the merchant's page. */
    originURL?: string
    /** In the SDK frame: whether the merchant's page itself sends the requests of all its frames. */
    useMainWindowForXHR?: boolean
  }
}

/** Handlers that set and read the site's identity and the backend's host. They send no requests. */
export const siteIdentityHandlers: Handlers<
  'SDK_setAPIHost' | 'SDK_setClientOrigin' | 'SDK_getParams' | 'SDK_getApiHost'
> = {
  SDK_setAPIHost({ currentUrl, origin, useOrigin, useMainWindowForXHR }) {
    const client = orvix()
    Object.assign(pellmoraWidget, { originURL: currentUrl, useMainWindowForXHR })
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
      use_main_window_for_xhr: pellmoraWidget.useMainWindowForXHR,
    }
  },
  SDK_getApiHost: () => orvix().getAPIHost(),
}

/** Handlers that send requests for all windows of a merchant's page, which share one backend client. */
export const backendHandlers: Handlers<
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
