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
import type { WidgetFunctions } from './widget-calls'

/**
 * Every function that one window can call in another, with what it takes and what it answers.
 *
 * A call under a name that nobody registered waits for ever, so `call` and `register` take only the
 * names of this map, and both sides read their types from it. Whatever crosses is a copy of plain
 * data; an answer may always be missing, because a handler that throws at once answers nothing.
 */
export interface RemoteFunctions
  extends SdkFrameFunctions,
    OuterPageFunctions,
    CustomerFunctions,
    CartFunctions,
    WidgetFunctions {
  baseWidget_setColorScheme(colors: ColorSchemeMap): void
  /** Spelled like this since the first release; pages out there call it. */
  StroeFront_scrollToTop(): void
  /** For the page that shows a preview of the phone app. */
  changeClassData(color: { name: keyof ColorSchemeMap; color: string }): void
  changeLogoData(logo: { url?: string; name?: string }): void
}

/** The SDK frame, which holds a merchant page's key, host and login. */
export interface SdkFrameFunctions {
  initInner(params: InitParams): void
  loadedOnMainWindow(isMainWindow: boolean): void

  SDK_setAPIHost(params: ApiHostParams): void
  SDK_getApiHost(): string
  SDK_setClientOrigin(origin: string): void
  SDK_getParams(): SdkParams
  SDK_do(request: BackendRequest & { type: RequestSettings['dataType'] }): unknown
  SDK_doJSON(request: BackendRequest & { bypass_key?: boolean }): ApiResult
  SDK_locationData(): ApiResult<NetworkLocation>
  SDK_getMerchant(merchantId: string): MerchantRecord | null | undefined
  SDK_getSlimMerchant(merchantId: string): MerchantRecord | null | undefined
  SDK_getMerchantPolicies(merchantId: string): MerchantPolicies | null | undefined
  SDK_preferredMerchants(merchantIds: string[]): ApiResult<{ merchants?: MerchantOffer[] }> | null
  SDK_cookieCheck(stage: 'init' | 'verify'): CookieStatus | null | undefined
  SDK_cookiesApproved(): CookieStatus | null | undefined
  queryOfferingStores(products: object | undefined): OfferingStore[] | undefined
  getWidgetInputData(pageUrl: string): unknown

  /** The text of a script or page, or a backend answer; null when it could not be fetched. */
  retrieveSourceContent(source: SourceRequest): string | ApiResult | Blob | null | undefined

  sendPingStat(stat: { user_agent: string; url_origin: string; metadata?: object }): ApiResult
  sendBuyStat(stat: {
    click_time: number | string | Date
    button_location: { x: number; y: number }
    window_size: { width: number; height: number }
  }): ApiResult
  sendLocationStat(stat: LatLng): ApiResult
  sendEvent(stat: { widget_name: string; event_name: string; event_params?: object }): ApiResult
}

/** The merchant's page; in the phone app, the app itself. */
interface OuterPageFunctions {
  innerIsReady(): void
  fetchAPIResource(resource: ApiResource & MayBePacked): ApiResult | Blob | null
  SDK_performAjaxCall(settings: RequestSettings): unknown
  /** Answers once the shopper has closed that window; fails where the browser opens none. */
  openCookieApproval(apiHost: string): void

  Storage_dispatchAction(action: StorageAction): string | null | undefined
  Analytics_dispatchAction(action: AnalyticsAction): void
  setDimension(dimension: { dimension: number; data: string }): void
  trackLocation(url: string): void

  getLocation(): LatLng
  getFakeLocation(): LatLng | undefined
  getOfficeLocation(): LatLng
  getGeoLocation(): LatLng
  getIpLocation(): NetworkLocation
}

/** The one window that holds the signed-in shopper, and what it tells the others. */
interface CustomerFunctions {
  /** An empty record until it is known who shops here, null when it is nobody. */
  Customer_getCustomer(): RemoteCustomer | null
  Customer_dispatchAction(action: CustomerAction): unknown
  /** For whoever was refused something in her name. Answers whether she is still signed in. */
  Customer_checkSession(): boolean
  Customer_CustomerChanged(customer: RemoteCustomer | null): void
  Customer_CustomerAddressAdded(answer: ApiResult<AddedAddress>): void
  Customer_CustomerCreditCardAdded(answer: ApiResult<AddedCard>): void
}

/** The one window that holds the cart, and what it tells the others. */
interface CartFunctions {
  Cart_dispatchAction(action: CartAction): CartContent | undefined
  Cart_cartContentChanged(content: CartContent): void
}

export interface DispatchAction<Name extends string = string, Params = unknown> {
  action_name: Name
  action_params: Params
}

export type StorageAction =
  | DispatchAction<'store', { key: string; value: unknown }>
  | DispatchAction<'fetch' | 'remove', { key: string }>

/** The customer of the owner's window, as far as it is plain data. */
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

/** From where the merchant's page wants its backend calls to go. */
interface ApiHostParams {
  currentUrl: string
  origin: string
  useOrigin: boolean
  useMainWindowForXHR: boolean
}

/** The identity that all frames of a page share. */
export interface SdkParams {
  api_key: string
  api_guid: string
  api_host: string
  client_origin?: string
  use_main_window_for_xhr?: boolean
}

export interface BackendRequest {
  method: RequestSettings['type']
  url: string
  data?: object
}

/** Something that the SDK frame keeps for all frames of the page. */
export type SourceRequest = MayBePacked &
  ({ script: string } | { api: ApiResource & { cache_key: string } })

interface ApiResource {
  url: string
  data?: object
}

interface MayBePacked {
  /** Whether who asks can unpack the answer. Windows of an older build answer as ever. */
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
  app_link?: string
  /** Where it delivers. */
  delivery_area?: LatLng[]
}

export interface LatLng {
  lat: number
  lng: number
}
