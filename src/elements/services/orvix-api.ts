/*
 * Turns tables of URL templates into typed functions that call the backend, and gathers them in
 * one object for the custom elements. The calls in `relayed` wait for `signedOn` and then go
 * through the remote function `SDK_doJSON`. Those in `direct` use the page's `Orvix` client if
 * there is one, and take the same way as the others if not. Both tables pass through `bind`, which
 * gives the calls of either route the same kind of result. The methods written out in the exported
 * object build the request's fields, or take the ids of store and product from a product's record.
 */
import { call } from '../../bridge/remote-function'
import { accepted } from '../../client/accepted'
import type { ApiResult } from '../../client/api-result'
import { bindOperations, type CallsOf } from '../../client/bind-operations'
import { get, type Operation, post, remove } from '../../client/operation'
import type { NetworkLocation } from '../../client/operations/site'
import type { CustomerAnswer } from '../../client/records/customer'
import type { PreferredMerchant } from '../../client/records/merchant'
import type { ProductOffer, ProductRecord } from '../../client/records/product'
import type { CustomerReviews, ExternalReviews } from '../../client/records/review'
import type { SearchPreview } from '../../client/records/search'
import type { RequestSettings } from '../../client/send-request'
import { wordsFor } from '../../client/words-for'
import { isFavorite, setFavorite } from '../../models/favorites'
import { elementOperations } from './operations'
import { signedOn } from './signed-on'

/** Sent by the page's SDK frame, which knows the backend's host, the site's key and the shopper. */
const relayed = {
  ...elementOperations,
  getCurrentUser: get<() => CustomerAnswer>('users/customer/current.json'),
  getOffers: get<
    (address: unknown, productId: string, optionId: string, merchantId: string) => ProductOffer[]
  >('merchants/{merchant_id}/product/{product_id}/offers.json', [
    'address',
    'product_id',
    'option_id',
    'merchant_id',
  ]),
  preferredMerchants: get<
    (
      merchantIds: readonly string[],
      productId?: string,
      address?: unknown,
      optionParams?: object,
      currentMerchantId?: string,
    ) => { merchants?: PreferredMerchant[] }
  >('merchants/preferred_merchants.json', [
    'merchant_ids',
    'product_id',
    'address',
    'option_params',
    'current_merchant_id',
  ]),
  search: get<
    (
      merchantIds: readonly string[],
      ids: readonly string[],
      allMerchantProducts?: boolean,
    ) => { products?: { product: ProductRecord }[] }
  >('products/search.json', ['merchant_ids', 'ids', 'all_merchant_products']),
  searchPreview: get<(params: object) => SearchPreview>('products/search_preview.json', ['...']),
  sendStat: post<(stat: object) => unknown>('widget_stat.json', ['...']),
}

/** Sent by the page's own client where it has one: a frame of ours needs no detour for them. */
const direct = {
  addFavorite: post<(merchantId: string, productId: string) => unknown>(
    'users/customer/merchant/{merchant_id}/favorite_product/{product_id}.json',
  ),
  removeFavorite: remove<(merchantId: string, productId: string) => unknown>(
    'users/customer/merchant/{merchant_id}/favorite_product/{product_id}.json',
  ),
  customerReviews: get<(merchantId: string, productId: string) => CustomerReviews>(
    'merchants/{merchant_id}/product/{product_id}/customer_reviews.json',
  ),
  externalReviews: get<(merchantId: string, productId: string) => ExternalReviews>(
    'merchants/{merchant_id}/product/{product_id}/external_reviews.json',
  ),
  customerReview: post<(merchantId: string, productId: string, review: object) => unknown>(
    'merchants/{merchant_id}/product/{product_id}/customer_review.json',
    ['...'],
  ),
  locationData: get<() => NetworkLocation>('users/location_data.json'),
}

/** Each call answers with the data, or fails with the text that the backend refuses with. */
type DataOf<Calls> = {
  /**
   * A member that isn't a function with an `ApiResult` counts as a group of calls, and its members
   * are converted in the same way. The parameters stay as they are. `undefined` is part of each
   * result, so callers have to handle an answer without data.
   */
  [Name in keyof Calls]: Calls[Name] extends (
    ...given: infer Given
  ) => Promise<ApiResult<infer Data>>
    ? (...given: Given) => Promise<Data | undefined>
    : DataOf<Calls[Name]>
}

type Send = (method: RequestSettings['type'], url: string, data?: object) => Promise<unknown>

function bind<Table extends object>(send: Send, table: Table) {
  // The cast to `never` lets one function serve every call, whatever its data type. The types of
  // the results come only from the cast to `DataOf` below, so nothing checks at run time that an
  // answer has the declared shape.
  const by = (method: Operation['method']) => (url: string, data?: object) =>
    accepted(send(method, url, data) as Promise<ApiResult>, wordsFor) as never
  const sender = { getJSON: by('GET'), postJSON: by('POST'), deleteJSON: by('DELETE') }
  return bindOperations(sender, table) as unknown as DataOf<CallsOf<Table>>
}

const throughSdk: Send = async (method, url, data) => {
  // Runs before each relayed call, not just the first. If this wait fails, the request isn't sent
  // and the call fails with the same reason.
  await signedOn()
  return call('SDK_doJSON', { method, url, data })
}
/**
 * The three calls named here are left out of `sdk`. The spread in `orvixApi` therefore doesn't
 * offer them in their raw form, but only through the methods that fill in their fields.
 */
const { searchPreview, sendStat, subscribeToEvent, ...sdk } = bind(throughSdk, relayed)
/**
 * The client is looked up at each call, so one that appears after this module has loaded is still
 * used. `??` changes the route only if there is no client or it returns nothing. A promise that
 * rejects is returned as it is, so a refused request isn't sent a second time through the SDK.
 */
const page = bind(
  (method, url, data) =>
    globalThis.Orvix?._doJSON?.(method, url, data) ?? throughSdk(method, url, data),
  direct,
)

type Product = Pick<ProductRecord, 'id' | 'merchants' | 'customer_favorite'>

/** The elements' way to the backend. */
export const orvixApi = {
  ...sdk,

  /** Has the store send a message to this phone once the product is there again. */
  createAvailabilityNotification: (
    product_id: string | undefined,
    product_query: unknown[],
    merchantId: string,
    address: object,
    phone: string,
  ) =>
    subscribeToEvent({
      event_name: 'product_option.back_in_stock',
      event_action_name: 'sms',
      sender_entity_id: merchantId,
      receiver_channel_identifier: phone,
      event_context: { address, product_id, product_query },
    }),

  /** `merchantIds` holds one store's id or several between commas. */
  getSearchPreview(merchantIds: string, text: string) {
    // 'a,b' becomes `merchant_ids: ['a', 'b']`, and 'a' becomes `merchant_id: 'a'`. The parts
    // aren't trimmed, so the ids must have no spaces around the commas.
    const stores = merchantIds.includes(',')
      ? { merchant_ids: merchantIds.split(',') }
      : { merchant_id: merchantIds }
    return searchPreview({ text, ...stores })
  },

  sendEventStat: (widget_name: string, event_name: string, event_params: object) =>
    sendStat({ _type: 'WidgetEventStat', widget_name, event_name, event_params }),

  /** Answers whether the product is a favourite from now on, and notes it on the product. */
  async toggleFavorite(product: Product): Promise<boolean> {
    // Read once, before the request. The choice of the call, the mark on the product and the
    // returned value all follow from it, so they agree even if the product's record changes during
    // the wait.
    const wasFavorite = isFavorite(product)
    const send = wasFavorite ? page.removeFavorite : page.addFavorite
    // A refusal throws here, before `setFavorite`, so the product keeps its old mark and the
    // caller gets the reason.
    await send(...storeAndId(product))
    setFavorite(product, !wasFavorite)
    return !wasFavorite
  },
  customerReviews: (product: Product) => page.customerReviews(...storeAndId(product)),
  externalReviews: (product: Product) => page.externalReviews(...storeAndId(product)),
  customerReview(product: Product, review: string, rating: number) {
    // The two ids are needed twice: as arguments for the placeholders in the URL, and as fields of
    // the review that is sent.
    const [merchant_id, product_id] = storeAndId(product)
    const fields = { merchant_id, product_id, review, rating }
    return page.customerReview(merchant_id, product_id, fields)
  },
  getLocationData: page.locationData,
}

/** A product stands for its first store's offer. */
function storeAndId({ id, merchants }: Product): [merchantId: string, productId: string] {
  // The order matches the parameters of the calls in `direct`, so the pair can be spread into
  // them. A product 'p1' whose first store is 'm1' gives ['m1', 'p1']. Without a store the first
  // part is an empty text, and nothing is thrown here.
  return [merchants?.[0]?.merchant_id ?? '', id]
}
