import type { ApiResult } from '../client/api-result'
import type { InitParams } from '../client/client'
import type { CookieStatus, NetworkLocation } from '../client/operations/site'
import type { AddressRecord } from '../client/records/address'
import type { CustomerRecord } from '../client/records/customer'
import type { MerchantOffer, MerchantRecord } from '../client/records/merchant'
import type { StoredCardRecord } from '../client/records/payment-method'
import type { RequestSettings } from '../client/send-request'
import type { AnalyticsAction } from './analytics/analytics-action'
import type { CartAction, CartContent } from './cart-calls'
import type { ColorSchemeMap } from './colors/default-colors'
import type { PrefixedWidgetCalls } from './widget-calls'

/**
 * Every function that one window can call in another, with its argument and its answer.
 *
 * `call` and `register` accept only these names, because no window would answer a misspelled name. Arguments
 * and answers are copied between windows, so they are plain data. Any answer can be undefined: that is what a
 * caller gets when a handler throws before it returns a promise.
 */
export interface RemoteFunctions
  extends SdkFrameFunctions,
    MerchantPageFunctions,
    CustomerFunctions,
    CartFunctions,
    PrefixedWidgetCalls {
  baseWidget_setColorScheme(colors: ColorSchemeMap): void
  /** Misspelled since the first release; merchants' pages call it by this name. */
  StroeFront_scrollToTop(): void
  /** Changes a colour in the phone app, when a site builder shows a preview of the app in a frame. */
  changeClassData(color: { name: keyof ColorSchemeMap; color: string }): void
  /** Changes the store's logo or name in such a preview. */
  changeLogoData(logo: { url?: string; name?: string }): void
}

/**
 * Calls to the SDK frame: a hidden frame on each merchant's page, which sends the page's requests to the
 * backend. It has the site's key, the backend's host and the shopper's login.
 */
export interface SdkFrameFunctions {
  /** Signs the site on with its key. "Inner" is the SDK frame, inside the merchant's page. */
  initInner(params: InitParams): void
  /** Tells the SDK frame whether the merchant's page is a top window, and not in a frame itself. */
  loadedOnMainWindow(isMainWindow: boolean): void

  /** Tells the SDK frame which backend to use, and which window sends the requests. */
  SDK_setAPIHost(params: ApiHostParams): void
  SDK_getApiHost(): string
  /**
   * Sets the name under which the backend records the next requests. "app://storefront.12" is the store front
   * of the store 12.
   */
  SDK_setClientOrigin(origin: string): void
  /** The site's key, the backend's host and more, for the backend clients of other frames. */
  SDK_getParams(): SdkParams
  /** Sends a request to the backend, and returns the answer as text, or as JSON, as `type` says. */
  SDK_do(request: BackendRequest & { type: RequestSettings['dataType'] }): unknown
  /**
   * Sends a request that the backend answers with an `ApiResult`. With `bypass_key` the request goes without
   * the site's key and ids.
   */
  SDK_doJSON(request: BackendRequest & { bypass_key?: boolean }): ApiResult
  /** The backend's rough guess of the shopper's location, from their network address. */
  SDK_locationData(): ApiResult<NetworkLocation>
  SDK_getMerchant(merchantId: string): MerchantRecord | null | undefined
  /** A shorter record of the store. */
  SDK_getSlimMerchant(merchantId: string): MerchantRecord | null | undefined
  SDK_getMerchantPolicies(merchantId: string): MerchantPolicies | null | undefined
  /** Returns those of the given stores that the backend proposes to the shopper, the best store first. */
  SDK_preferredMerchants(merchantIds: string[]): ApiResult<{ merchants?: MerchantOffer[] }> | null
  /** Whether the shopper's browser sends our cookies. `init` sets a cookie, `verify` looks for it. */
  SDK_cookieCheck(stage: 'init' | 'verify'): CookieStatus | null | undefined
  /** Tells the backend that the shopper has allowed our cookies. */
  SDK_cookiesApproved(): CookieStatus | null | undefined
  /** The stores that sell the products of a query. */
  queryOfferingStores(products: object | undefined): OfferingStore[] | undefined
  /** The backend's product query for a merchant's page: which products the page is about. */
  getWidgetInputData(pageUrl: string): unknown

  /** Loads the text of a script or page, or a backend answer, once for all frames. Null if loading failed. */
  retrieveSourceContent(source: CacheRequest): string | ApiResult | Blob | null | undefined

  /** A page with widgets was opened. */
  sendPingStat(stat: { user_agent: string; url_origin: string; metadata?: object }): ApiResult
  /** The shopper has tapped a buy button. */
  sendBuyStat(stat: {
    click_time: number | string | Date
    button_location: { x: number; y: number }
    window_size: { width: number; height: number }
  }): ApiResult
  /** The shopper's position on the map. */
  sendLocationStat(stat: LatLng): ApiResult
  sendEvent(stat: { widget_name: string; event_name: string; event_params?: object }): ApiResult
}

/** Calls to the merchant's page. The phone app answers these itself. */
interface MerchantPageFunctions {
  /** The SDK frame, the "inner" page, has started. */
  innerIsReady(): void
  /** A backend answer from the cache that all frames of the page share. */
  fetchAPIResource(resource: ApiResource & AcceptsBlob): ApiResult | Blob | null
  /** Sends a request in place of a frame, on sites whose page sends all requests. */
  SDK_performAjaxCall(settings: RequestSettings): unknown
  /** Opens a window, and settles when the shopper has closed it. Fails if the browser blocks the window. */
  openCookieApproval(apiHost: string): void

  Storage_dispatchAction(action: StorageAction): string | null | undefined
  Analytics_dispatchAction(action: AnalyticsAction): void
  /** Sets a custom dimension of Google Analytics: `{ dimension: 1, data: 'guest' }`. */
  setDimension(dimension: { dimension: number; data: string }): void
  /** Tells merchants' own code the address of the page with the widgets. */
  trackLocation(url: string): void

  /** The location from `getFakeLocation` if there is one, or else from `getGeoLocation`. */
  getLocation(): LatLng
  /** The location that a test switch in the page's address sets. */
  getFakeLocation(): LatLng | undefined
  /** The fixed place from our settings, for tests. */
  getOfficeLocation(): LatLng
  /** The location that the browser finds. */
  getGeoLocation(): LatLng
  /** The backend's rough guess from the shopper's network address. */
  getIpLocation(): NetworkLocation
}

/**
 * Calls to the window that knows the signed-in shopper. With the last three, that window tells all others
 * what has changed.
 */
interface CustomerFunctions {
  /** An empty record until the sign-in has been checked, null for a guest. */
  Customer_getCustomer(): RemoteCustomer | null
  Customer_dispatchAction(action: CustomerAction): unknown
  /** Called after the backend has refused a request. Returns whether the shopper is still signed in. */
  Customer_checkSession(): boolean
  Customer_CustomerChanged(customer: RemoteCustomer | null): void
  Customer_CustomerAddressAdded(answer: ApiResult<AddedAddress>): void
  Customer_CustomerCreditCardAdded(answer: ApiResult<AddedCard>): void
}

/** Calls between the window that owns the cart and all others. */
interface CartFunctions {
  /** Asks the cart service to read or change the cart. */
  Cart_dispatchAction(action: CartAction): CartContent | undefined
  /** The cart service sends the new content to all windows. */
  Cart_cartContentChanged(content: CartContent): void
}

export interface DispatchAction<Name extends string = string, Params = unknown> {
  action_name: Name
  action_params: Params
}

export type StorageAction =
  | DispatchAction<'store', { key: string; value: unknown }>
  | DispatchAction<'fetch' | 'remove', { key: string }>

/** The signed-in customer as other windows get it: only the plain data. */
export type RemoteCustomer = Partial<CustomerRecord> & { [field: string]: unknown }

export type CustomerAction =
  | DispatchAction<'reloadMerchantData', { id: string }>
  | DispatchAction<'addDeliveryAddress', { address: AddressRecord; params?: object }>
  | DispatchAction<'addCreditCard', { nonce: string }>
  | DispatchAction<'changePhoneNumber', { number: string }>

interface AddedAddress {
  addresses: AddressRecord[]
  new_address: AddressRecord
}

export interface AddedCard {
  customer_user: CustomerRecord
  new_card: StoredCardRecord
}

/** How requests of a merchant's page reach the backend. */
interface ApiHostParams {
  /** The address of the merchant's page. A switch in it, like `?pellmora-staging`, chooses the backend. */
  currentUrl: string
  /** With `useOrigin`, the backend's host. Otherwise this isn't used. */
  origin: string
  /** Set on sites that we host. */
  useOrigin: boolean
  /** Whether the merchant's page itself sends the requests of all frames. */
  useMainWindowForXHR: boolean
}

/** What the backend clients of all frames on a page have in common. */
export interface SdkParams {
  /** The site's key. */
  api_key: string
  /** Identifies this load of the merchant's page. */
  api_guid: string
  api_host: string
  /** The name under which the backend records the requests, as `SDK_setClientOrigin` has set it. */
  client_origin?: string
  /** Whether the merchant's page itself sends the requests of all frames. */
  use_main_window_for_xhr?: boolean
}

export interface BackendRequest {
  method: RequestSettings['type']
  url: string
  data?: object
}

/** Asks for a file or a backend answer, which the SDK frame loads once for all frames of a page. */
export type CacheRequest = AcceptsBlob &
  ({ script: string } | { api: ApiResource & { cache_key: string } })

interface ApiResource {
  url: string
  data?: object
}

interface AcceptsBlob {
  /**
   * Whether the caller accepts the answer as a Blob, which browsers pass on without copying it. A window of
   * an older build ignores this, and sends plain data.
   */
  packed?: boolean
}

/** The addresses of a store's policy pages. */
export interface MerchantPolicies {
  returnAndRefundPolicy: string | null
  privacyPolicy: string | null
  termsAndConditions: string | null
}

export interface OfferingStore {
  id?: string
  name?: string
  address?: string
  location?: LatLng
  /** Opens the store in its phone app. */
  app_link?: string
  /** The outline of the area to which the store delivers. */
  delivery_area?: LatLng[]
}

export interface LatLng {
  lat: number
  lng: number
}
