import type { ApiResult } from '../client/api-result'
import type { InitParams } from '../client/client'
import type { CookieStatus, NetworkLocation } from '../client/operations/general'
import type { AddressRecord } from '../client/records/address'
import type { CustomerRecord } from '../client/records/customer'
import type { MerchantOffer, MerchantRecord } from '../client/records/merchant'
import type { LegacyCardRecord } from '../client/records/payment-method'
import type { RequestSettings } from '../client/send-request'
import type { AnalyticsAction } from './analytics/analytics-action'
import type { CartAction, CartContent } from './cart-calls'
import type { ColorSchemeMap } from './colors/default-colors'
import type { PrefixedWidgetCalls } from './widget-calls'

/**
 * All functions that one window can call in another. Browsers copy the arguments and answers, so these must
 * be plain data. Any answer can be undefined, because that is the answer after some errors.
 */
export interface RemoteFunctions
  extends SdkFrameFunctions,
    MerchantPageFunctions,
    CustomerFunctions,
    CartFunctions,
    PrefixedWidgetCalls {
  baseWidget_setColorScheme(colors: ColorSchemeMap): void
  /** Misspelled, but older scripts on merchants' pages answer only to this name. */
  StroeFront_scrollToTop(): void
  /** Changes a colour of the phone app or the cart's page, while a site shows that page as a preview. */
  changeClassData(color: { name: keyof ColorSchemeMap; color: string }): void
  /** Changes the logo or the name in the phone app, while a site builder shows the app as a preview. */
  changeLogoData(logo: { url?: string; name?: string }): void
}

/**
 * Calls to the SDK frame: a hidden frame on each merchant's page, which sends the page's requests to the
 * backend.
 */
export interface SdkFrameFunctions {
  /** Gives the site's key to the SDK frame, the "inner" page. */
  initInner(params: InitParams): void
  /** Tells the SDK frame whether the merchant's page is the top window of its browser tab. */
  loadedOnMainWindow(isMainWindow: boolean): void

  /** Tells the SDK frame which backend to use, and which window sends the requests. */
  SDK_setAPIHost(params: ApiHostParams): void
  SDK_getApiHost(): string
  /**
   * Sets the name under which the backend records the next requests. "app://storefront.12" is the store front
   * of the store 12.
   */
  SDK_setClientOrigin(origin: string): void
  /** Returns the site's key, the backend's host and more, so that other frames can send requests. */
  SDK_getParams(): SdkParams
  /** Sends a request to the backend. The answer is a text or JSON, as `type` says. */
  SDK_do(request: BackendRequest & { type: RequestSettings['dataType'] }): unknown
  /** Sends a request to the backend, which answers with JSON. `bypass_key` leaves out the site's key. */
  SDK_doJSON(request: BackendRequest & { bypass_key?: boolean }): ApiResult
  /** The backend's rough guess of the shopper's location, from their network address. */
  SDK_locationData(): ApiResult<NetworkLocation>
  SDK_getMerchant(merchantId: string): MerchantRecord | null | undefined
  /** Returns a shorter record of the store than `SDK_getMerchant`. */
  SDK_getSlimMerchant(merchantId: string): MerchantRecord | null | undefined
  SDK_getMerchantPolicies(merchantId: string): MerchantPolicies | null | undefined
  /** Returns those of the given stores that the backend proposes to the shopper, best first. */
  SDK_preferredMerchants(merchantIds: string[]): ApiResult<{ merchants?: MerchantOffer[] }> | null
  /** Whether the shopper's browser sends our cookies. `init` sets a cookie, `verify` looks for it. */
  SDK_cookieCheck(stage: 'init' | 'verify'): CookieStatus | null | undefined
  /** Tells the backend that the shopper has allowed our cookies. */
  SDK_cookiesApproved(): CookieStatus | null | undefined
  /** Finds the stores that sell these products. */
  queryOfferingStores(products: object | undefined): OfferingStore[] | undefined
  /** Asks the backend which products the page at this URL is about. */
  getWidgetInputData(pageUrl: string): unknown

  /** Returns a file's text or a backend answer from the SDK frame's cache. Null if loading failed. */
  retrieveSourceContent(source: CacheRequest): string | ApiResult | Blob | null | undefined

  /** Reports that a page with widgets was opened. */
  sendPingStat(stat: { user_agent: string; url_origin: string; metadata?: object }): ApiResult
  /** Reports that the shopper has tapped a buy button. */
  sendBuyStat(stat: {
    click_time: number | string | Date
    button_location: { x: number; y: number }
    window_size: { width: number; height: number }
  }): ApiResult
  /** Reports the shopper's location. */
  sendLocationStat(stat: LatLng): ApiResult
  sendEvent(stat: { widget_name: string; event_name: string; event_params?: object }): ApiResult
}

/** Calls from our frames to the merchant's page around them. */
interface MerchantPageFunctions {
  /** Tells the merchant's page that the SDK frame, the "inner" page, has started. */
  innerIsReady(): void
  /** Returns the route of a frame that was added before its route was known, as soon as it is. */
  getEarlyRoute(): string
  /** Returns a backend answer from the cache that all frames share. */
  fetchAPIResource(resource: ApiResource & AcceptsBlob): ApiResult | Blob | null
  /** Makes the merchant's page send a request of a frame. Only some sites are set up so. */
  SDK_performAjaxCall(settings: RequestSettings): unknown
  /** Opens a window in which the shopper can allow our cookies. Answers when the window has closed. */
  openCookieApproval(apiHost: string): void

  Storage_dispatchAction(action: StorageAction): string | null | undefined
  Analytics_dispatchAction(action: AnalyticsAction): void
  /** Sets a custom dimension of Google Analytics: `{ dimension: 1, data: 'guest' }`. */
  setDimension(dimension: { dimension: number; data: string }): void
  /** Tells merchants' own code which page was opened. None of our pages listens to this call. */
  trackLocation(url: string): void

  // These five return locations, as `LocationProvider` describes.
  getLocation(): LatLng
  getFakeLocation(): LatLng | undefined
  getOfficeLocation(): LatLng
  getGeoLocation(): LatLng
  getIpLocation(): NetworkLocation
}

/** Calls between the page with the shopper's account and all other windows. */
interface CustomerFunctions {
  /** Returns the shopper: null for a guest, and an empty record until the sign-in has been checked. */
  Customer_getCustomer(): CustomerData | null
  Customer_dispatchAction(action: CustomerAction): unknown
  /** Asks the backend whether the shopper is still signed in. */
  Customer_checkSession(): boolean
  /** Tells all other windows that a shopper has signed in or out, or has changed the account. */
  Customer_CustomerChanged(customer: CustomerData | null): void
  /** Tells the merchant's page, or our frames on it, that the shopper has added or removed a favourite. */
  Customer_favoriteChanged(change: FavoriteChange): void
  Customer_CustomerAddressAdded(answer: ApiResult<AddedAddress>): void
  Customer_CustomerCreditCardAdded(answer: ApiResult<AddedCard>): void
}

/** Calls between the cart's page and all other windows. */
interface CartFunctions {
  /** Asks the cart's page to read or change the cart. */
  Cart_dispatchAction(action: CartAction): CartContent | undefined
  /** Sends the cart's new content from the cart's page to all other windows. */
  Cart_cartContentChanged(content: CartContent): void
}

export interface DispatchAction<Name extends string = string, Params = unknown> {
  action_name: Name
  action_params: Params
}

export type StorageAction =
  | DispatchAction<'store', { key: string; value: unknown }>
  | DispatchAction<'fetch' | 'remove', { key: string }>

/** The signed-in shopper's data, without functions, which can't be sent to other windows. */
export type CustomerData = Partial<CustomerRecord> & { [field: string]: unknown }

export type CustomerAction =
  | DispatchAction<'reloadMerchantData', { id: string }>
  | DispatchAction<'addDeliveryAddress', { address: AddressRecord; params?: object }>
  | DispatchAction<'addCreditCard', { nonce: string }>
  | DispatchAction<'changePhoneNumber', { number: string }>

/** `key` names the shopper and the product. */
export type FavoriteChange = [key: string, isFavorite: boolean]

interface AddedAddress {
  addresses: AddressRecord[]
  new_address: AddressRecord
}

export interface AddedCard {
  customer_user: CustomerRecord
  new_card: LegacyCardRecord
}

/** How requests of a merchant's page reach the backend. */
interface ApiHostParams {
  /** The URL of the merchant's page. `?pellmora-staging` in this URL chooses another backend. */
  currentUrl: string
  /** The origin of the backend, if `useOrigin` is set. */
  origin: string
  /** Whether to use the backend at `origin`. Set on sites that we host. */
  useOrigin: boolean
  /** Whether the merchant's page itself sends the requests of all frames. */
  useMainWindowForXHR: boolean
}

/** What our frames on a page need to send requests to the backend. */
export interface SdkParams {
  /** The site's key. */
  api_key: string
  /** A random id for this visit to the merchant's page. */
  api_guid: string
  api_host: string
  /** The name under which the backend records the requests, like "app://storefront.12". */
  client_origin?: string
  /** Whether the merchant's page itself sends the requests of all frames. */
  use_main_window_for_xhr?: boolean
}

export interface BackendRequest {
  method: RequestSettings['type']
  url: string
  data?: object
}

/** Asks for a file or a backend answer from the cache that all frames of a page share. */
export type CacheRequest = AcceptsBlob &
  ({ script: string } | { api: ApiResource & { cache_key: string } })

interface ApiResource {
  url: string
  data?: object
}

interface AcceptsBlob {
  /**
   * Whether the answer may be a Blob, which browsers send without copying it. A page with an older version of
   * our scripts still answers with plain data.
   */
  packed?: boolean
}

/** The URLs of a store's policy pages. */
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
  /** A link that opens the store in its phone app. */
  app_link?: string
  /** The outline of the area to which the store delivers. */
  delivery_area?: LatLng[]
}

export interface LatLng {
  lat: number
  lng: number
}
