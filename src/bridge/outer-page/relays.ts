import '../../tools/late-scripts'
import { pellmoraWidget } from '../pellmora-widget'
import { defineForwarder, type RemoteName, register } from '../remote-function'
import { fetchAPI, fetchAPIOrBlob } from '../resource-storage'
import { requestCookieApproval } from './request-cookie-approval'

/**
 * Which calls between our frames this page already passes on. A page can run several scripts with this code,
 * but must pass on each call only once.
 */
interface SetUpFlags {
  __loadOuterResourceStorageInitialized?: boolean
  __loadOuterStorageInitialized?: boolean
  __loadOuterSDKInitialized?: boolean
  __loadOuterCustomerInitialized?: boolean
}

declare module '../pellmora-widget' {
  interface SdkGlobal extends SetUpFlags {}
}

/**
 * Makes the merchant's page pass on a frame's calls to all frames, because frames can't reach each other.
 * Only the calls listed here are passed on.
 */
export function relayBetweenFrames() {
  setUpCallsOnce('__loadOuterResourceStorageInitialized', ['retrieveSourceContent'], () =>
    register('fetchAPIResource', ({ url, data, packed }) =>
      packed ? fetchAPIOrBlob(url, data) : fetchAPI(url, data),
    ),
  )
  setUpCallsOnce('__loadOuterStorageInitialized', ['Storage_dispatchAction'])
  setUpCallsOnce(
    '__loadOuterSDKInitialized',
    [
      'SDK_setAPIHost',
      'SDK_setClientOrigin',
      'SDK_do',
      'SDK_doJSON',
      'SDK_getParams',
      'SDK_getMerchant',
      'SDK_getSlimMerchant',
      'SDK_cookieCheck',
      'SDK_cookiesApproved',
      'SDK_getApiHost',
      'SDK_getMerchantPolicies',
      'SDK_preferredMerchants',
      'Cart_dispatchAction',
      'Cart_cartContentChanged',
      'Cart_addToCart_Error',
    ],
    () => {
      // Loads late, because few sites are set up to send our requests.
      register('SDK_performAjaxCall', async request =>
        (await import('./page-requests')).sendFromMerchantPage(request),
      )
      register('openCookieApproval', requestCookieApproval)
    },
  )
  setUpCallsOnce('__loadOuterCustomerInitialized', [
    'Customer_dispatchAction',
    'Customer_checkSession',
    'Customer_getCustomer',
    'Customer_CustomerChanged',
    'Customer_CustomerAddressAdded',
    'Customer_CustomerCreditCardAdded',
  ])
}

/**
 * Sets up one group of calls, unless another script has already done it. The calls in `relayed` are passed on
 * to other frames. `registerOwn` registers the calls that the merchant's page answers itself.
 */
function setUpCallsOnce(flag: keyof SetUpFlags, relayed: RemoteName[], registerOwn?: () => void) {
  if (pellmoraWidget[flag]) return
  pellmoraWidget[flag] = true
  for (const name of relayed) defineForwarder(name)
  registerOwn?.()
}
