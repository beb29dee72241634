import { call } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import { type BackendCalls, createCallsFromTable } from '../../client/create-calls-from-table'
import { dataOrThrow } from '../../client/data-or-throw'
import { failureText } from '../../client/failure-text'
import { defineGet, definePost, type Operation } from '../../client/operation'
import {
  currentUser,
  favoriteOperations,
  locationData,
  offerOperations,
  reviewOperations,
  searchPreview,
} from '../../client/operations/for-elements'
import type { ProductRecord } from '../../client/records/product'
import type { ProductSearchAnswer, SearchParams } from '../../client/records/search'
import type { RequestSettings } from '../../client/send-request'
import { isFavorite, setFavoriteLocally } from '../../models/favorites'
import { customElementOperations } from './operations'
import { waitForSiteKey } from './wait-for-site-key'

/**
 * On merchants' sites, the hidden SDK frame sends these calls, because it knows the backend's URL, the site's
 * key and the shopper's login.
 */
const sdkOperations = {
  ...customElementOperations,
  ...offerOperations,
  currentUser,
  searchPreview,
  // Finds products by their ids in several stores.
  search: defineGet<
    (
      merchantIds: readonly string[],
      ids: readonly string[],
      allMerchantProducts?: boolean,
    ) => { products?: { product: ProductRecord }[] }
  >('products/search.json', ['merchant_ids', 'ids', 'all_merchant_products']),
  products: {
    merchantsSearch: defineGet<
      (merchantIds: readonly string[], params?: SearchParams) => ProductSearchAnswer
    >('products/search.json', ['merchant_ids', '...']),
  },
  sendStat: definePost<(stat: object) => unknown>('widget_stat.json', ['...']),
}

/** Our own pages send these calls themselves. On merchants' pages, the hidden SDK frame sends them. */
const directOperations = { ...favoriteOperations, ...reviewOperations, locationData }

/** Backend calls that resolve with the answer's data, or fail with the backend's error text. */
type DataCalls<Calls> = {
  [Name in keyof Calls]: Calls[Name] extends (
    ...given: infer Given
  ) => Promise<ApiResult<infer Data>>
    ? (...given: Given) => Promise<Data | undefined>
    : DataCalls<Calls[Name]>
}

type SendRequest = (method: RequestSettings['type'], url: string, data?: object) => Promise<unknown>

function createDataCalls<Table extends object>(send: SendRequest, table: Table) {
  const sendBy = (method: Operation['method']) => (url: string, data?: object) =>
    dataOrThrow(send(method, url, data) as Promise<ApiResult>, failureText) as never
  const sender = { getJSON: sendBy('GET'), postJSON: sendBy('POST'), deleteJSON: sendBy('DELETE') }
  return createCallsFromTable(sender, table) as unknown as DataCalls<BackendCalls<Table>>
}

/**
 * Creates a function for each backend call in `table`. The function resolves with the backend's whole answer,
 * even if the backend refuses the request.
 */
export function createBackendCalls<Table extends object>(table: Table): BackendCalls<Table> {
  const sendBy = (method: Operation['method']) => (url: string, data?: object) =>
    sendThroughSdk(method, url, data) as never
  return createCallsFromTable(
    { getJSON: sendBy('GET'), postJSON: sendBy('POST'), deleteJSON: sendBy('DELETE') },
    table,
  )
}

export const sendThroughSdk: SendRequest = async (method, url, data) => {
  await waitForSiteKey()
  return call('SDK_doJSON', { method, url, data })
}
const sdkCalls = createDataCalls(sendThroughSdk, sdkOperations)
// `Orvix` is the backend client, which only our own pages have.
const directCalls = createDataCalls(
  (method, url, data) =>
    globalThis.Orvix?._doJSON?.(method, url, data) ?? sendThroughSdk(method, url, data),
  directOperations,
)

type Product = Pick<ProductRecord, 'id' | 'merchants' | 'customer_favorite'>

/** The backend calls of our custom elements. */
export const backendApi = {
  ...sdkCalls,
  /** Finds products in several stores, not the stores themselves. */
  merchantsSearch: sdkCalls.products.merchantsSearch,

  /** Asks the store to send a text message to this phone when the product is back in stock. */
  createAvailabilityNotification: (
    product_id: string | undefined,
    product_query: unknown[],
    merchantId: string,
    address: object,
    phone: string,
  ) =>
    sdkCalls.notifyWhenInStock({
      event_name: 'product_option.back_in_stock',
      event_action_name: 'sms',
      sender_entity_id: merchantId,
      receiver_channel_identifier: phone,
      event_context: { address, product_id, product_query },
    }),

  /** `merchantIds` is the id of a store, or several ids with commas between them. */
  getSearchPreview(merchantIds: string, text: string) {
    const stores = merchantIds.includes(',')
      ? { merchant_ids: merchantIds.split(',') }
      : { merchant_id: merchantIds }
    return sdkCalls.searchPreview({ text, ...stores })
  },

  /** Reports to analytics what the shopper has done, like a tap on a banner. */
  sendEventStat: (widget_name: string, event_name: string, event_params: object) =>
    sdkCalls.sendStat({ _type: 'WidgetEventStat', widget_name, event_name, event_params }),

  /** Adds the product to the shopper's favourites, or removes it. Returns whether it is a favourite now. */
  async toggleFavorite(product: Product): Promise<boolean> {
    const wasFavorite = isFavorite(product)
    const send = wasFavorite ? directCalls.removeFavorite : directCalls.addFavorite
    await send(...getStoreAndProductId(product))
    setFavoriteLocally(product, !wasFavorite)
    return !wasFavorite
  },
  customerReviews: (product: Product) =>
    directCalls.customerReviews(...getStoreAndProductId(product)),
  externalReviews: (product: Product) =>
    directCalls.externalReviews(...getStoreAndProductId(product)),
  /** Sends the shopper's review of a product. `review` is undefined if the shopper gives only stars. */
  customerReview(product: Product, review: string | undefined, rating: number) {
    const [merchant_id, product_id] = getStoreAndProductId(product)
    const fields = { merchant_id, product_id, review, rating }
    return directCalls.customerReview(merchant_id, product_id, fields)
  },
  /** The town in which the shopper seems to be, according to the network connection. */
  getLocationData: directCalls.locationData,
}

/** For calls about favourites and reviews. The store is the first one in the product's record. */
function getStoreAndProductId({ id, merchants }: Product): [merchantId: string, productId: string] {
  return [merchants?.[0]?.merchant_id ?? '', id]
}
