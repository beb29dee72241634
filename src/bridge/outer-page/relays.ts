import { pellmoraWidget } from '../pellmora-widget'
import { defineForwarder, type RemoteName, register } from '../remote-function'
import { fetchAPI, fetchAPIAsBlob } from '../resource-storage'
import { sendFromOuterPage } from './page-requests'
import { requestCookieApproval } from './request-cookie-approval'

/**
 * Which groups of calls have been set up on this page. A page can run several scripts with this code, but
 * must set up each group only once.
 */
interface SetUpFlags {
  /** Files and backend answers that all frames share. */
  __loadOuterResourceStorageInitialized?: boolean
  /** Values that the site stores for the shopper. */
  __loadOuterStorageInitialized?: boolean
  /** Requests to the backend, and the cart. */
  __loadOuterSDKInitialized?: boolean
  /** The shopper's account. */
  __loadOuterCustomerInitialized?: boolean
}

declare module '../pellmora-widget' {
  interface SdkGlobal extends SetUpFlags {}
}

/**
 * Makes the merchant's page pass on calls from one frame to all others, because frames can't reach each
 * other. Only the calls listed here are passed on.
 */
export function relayBetweenFrames() {
  setUpOnce('__loadOuterResourceStorageInitialized', ['retrieveSourceContent'], () =>
    register('fetchAPIResource', ({ url, data, packed }) =>
      packed ? fetchAPIAsBlob(url, data) : fetchAPI(url, data),
    ),
  )
  setUpOnce('__loadOuterStorageInitialized', ['Storage_dispatchAction'])
  setUpOnce(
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
      register('SDK_performAjaxCall', sendFromOuterPage)
      register('openCookieApproval', requestCookieApproval)
    },
  )
  setUpOnce('__loadOuterCustomerInitialized', [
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
function setUpOnce(flag: keyof SetUpFlags, relayed: RemoteName[], registerOwn?: () => void) {
  if (pellmoraWidget[flag]) return
  pellmoraWidget[flag] = true
  for (const name of relayed) defineForwarder(name)
  registerOwn?.()
}
