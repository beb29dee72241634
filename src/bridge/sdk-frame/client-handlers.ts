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
 * Answer other windows' calls that set or read how the SDK frame sends requests: for which site, and to which
 * backend.
 */
export const requestSettingsHandlers: Handlers<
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

/** Handlers with which the SDK frame sends a request to the backend for another window. */
export const backendHandlers: Handlers<
  'SDK_do' | 'SDK_doJSON' | 'SDK_locationData' | 'SDK_cookieCheck' | 'SDK_cookiesApproved'
> = {
  SDK_do: ({ type, method, url, data }) => orvix()._do(type, method, url, data),
  SDK_doJSON: ({ method, url, data, bypass_key }) => orvix()._doJSON(method, url, data, bypass_key),
  SDK_locationData: () => orvix().locationData(),
  SDK_cookieCheck: stage => askBackendAboutCookies(stage),
  SDK_cookiesApproved: () => askBackendAboutCookies('approved'),
}

function askBackendAboutCookies(stage: 'init' | 'verify' | 'approved') {
  const status = orvix().cookieCheck(stage)
  return status.catch(() => null)
}
