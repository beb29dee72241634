import { isBlank } from '../tools/is-blank'
import { reportedUrl, withReportedUrls } from '../tools/reported-url'
import { succeeded } from './api-result'
import type { Client } from './client'
import { type BackendCalls, createCallsFromTable } from './create-calls-from-table'
import { backendOperations } from './operations'
import type { AddressRecord } from './records/address'
import type { AccountAnswer } from './records/customer'
import type { MerchantMessageRecord } from './records/merchant'
import type { OrderRecord } from './records/order'
import type { OfferType, SearchParams, SearchPreview, Suggestion } from './records/search'
import { PellmoraSDKError } from './sdk-error'
import { createTicketAndGiftCardCalls, toStoreAccountId } from './ticket-and-gift-card-calls'

/**
 * Creates a function for each backend call. Most functions just send their arguments, as the table of
 * operations says; the functions that are written out here do more. No function needs `this`, so callers can
 * take a function out of its group: `const { addFavorite } = orvix().favorites`.
 */
export function createCalls(client: Client) {
  const backend = createCallsFromTable(client, backendOperations)
  const { payments } = backend
  return {
    ...backend,
    ...createCatalogueCalls(backend),
    ...createMiscellaneousCalls(client, backend),

    /** Resolves to the signed-in shopper's account. Rejects when nobody is signed in. */
    async ifLoggedIn(): Promise<AccountAnswer | undefined> {
      const answer = await backend.currentUser()
      if (!succeeded(answer)) throw answer.description
      return answer.data
    },
    updateCustomer: (field: string, value: unknown) => backend.updateCustomer({ [field]: value }),
    signIn: {
      with: {
        ...backend.signIn.with,
        /** Sends a copy of `signInData`, because each call adds fields to the record that it sends. */
        apple: (signInData: object, merchantId?: string, bundleId?: string) =>
          backend.signIn.with.apple({ ...signInData }, merchantId, bundleId),
      },
    },
    paymentMethods: (merchantId: string) => backend.paymentMethods(toStoreAccountId(merchantId)),

    getOrderOptions: (merchantId: string, order: OrderRecord) =>
      backend.getOrderOptions(merchantId, order.offer_type, order),
    getDeliveryTimes: (
      merchantId: string,
      address: AddressRecord | undefined,
      order: OrderRecord,
    ) => backend.getDeliveryTimes(merchantId, { address }, order),
    payments: createTicketAndGiftCardCalls(payments),
    wineClubs: {
      ...backend.wineClubs,
      subscribe: (
        merchantId: string,
        clubId: string,
        offerType: OfferType,
        addressId: string | undefined,
        paymentToken: string,
      ) =>
        backend.wineClubs.subscribe(merchantId, clubId, {
          customer: { address_id: addressId, payment_token: paymentToken },
          order: { offer_type: offerType },
        }),
    },
  }
}

type AllCalls = BackendCalls<typeof backendOperations>

function createCatalogueCalls({ products, merchants: stores }: AllCalls) {
  const merchants = {
    ...stores,
    search(merchantId: string, params?: SearchParams) {
      // "merchnat" stays misspelt: callers may compare the error's text.
      if (!merchantId) throw new Error('merchnat id must be specified.')
      return stores.search(merchantId, params)
    },
    merchantsSearch(merchantIds: string[], params?: SearchParams) {
      if (!merchantIds) throw new Error('merchnat ids must be specified.')
      return stores.merchantsSearch(merchantIds, params)
    },
    customerReview: (merchantId: string, productId: string, review: string, rating: number) =>
      stores.customerReview(merchantId, productId, {
        merchant_id: merchantId,
        product_id: productId,
        review,
        rating,
      }),
    /**
     * Finds stores by their products, by their own fields, or by a producer whose products they have. The id
     * of the producer is `entity_id`.
     */
    supplyingProducts(
      query: { entity_id?: string; products_params?: object; entities_params?: object },
      merchantFields?: string[],
      limit?: number,
      skip?: number,
    ) {
      const knownFields = Object.fromEntries(
        Object.entries(query ?? {}).filter(([name]) => SUPPLYING_PRODUCTS_FIELDS.includes(name)),
      )
      if (isBlank(knownFields)) throw new PellmoraSDKError('query_params cannot be empty')
      return stores.supplyingProducts({
        ...knownFields,
        merchant_fields: merchantFields,
        limit: limit || 100,
        skip: skip || 0,
      })
    },
    /** Splits the given list into current and old messages, and keeps their order. */
    getSortedMessages: (messages: MerchantMessageRecord[]) => ({
      old: messages.filter(message => !message.active),
      current: messages.filter(message => message.active),
    }),
  }
  // Looks up `__getContainer` at each call, because other code may have replaced that function.
  const createContainerCall =
    (type: 'web' | 'app') => (merchantId: string, containerId?: string, params?: SearchParams) =>
      merchants.__getContainer(type, merchantId, containerId, params)

  return {
    merchants: Object.assign(merchants, {
      /** Loads a page that the store has arranged for its web site, with products, pictures and texts. */
      getWebContainer: createContainerCall('web'),
      /** Loads a page that the store has arranged for its phone app, with products, pictures and texts. */
      getAppContainer: createContainerCall('app'),
    }),
    products: {
      ...products,
      search(lat: number, lng: number, params?: SearchParams) {
        if (lat == null || lng == null) throw new Error('lat and lng must be specified.')
        return products.search(lat, lng, params)
      },
      /** Finds products and suggested searches for a text, at a store or around a place. */
      searchPreview(
        where: string | { lat: number; lng: number },
        params: SearchParams,
      ): Promise<SearchPreview | undefined> {
        if (typeof where === 'object' && where) {
          if (!('lat' in where && 'lng' in where)) {
            throw new Error('Either :merchant_id or [:lng, :lat] is required.')
          }
        } else if (typeof where !== 'string') throw new Error('Invalid Params')
        if (!(params && 'offer_type' in params)) throw new Error("Offer type wasn't provided.")
        const storeOrPlace = typeof where === 'string' ? { merchant_id: where } : where
        return products.searchPreview(Object.assign(params, storeOrPlace)).then(answer => {
          if (!succeeded(answer)) throw answer
          return answer.data
        })
      },
      searchAutocomplete: (term: string, merchantId?: string): Promise<Suggestion | undefined> =>
        products.searchAutocomplete(term, merchantId).then(answer => {
          if (succeeded(answer)) return answer.data
          throw `Received a bad response from autocomplete: ${JSON.stringify(answer)}`
        }),
    },
  }
}

const SUPPLYING_PRODUCTS_FIELDS = ['entity_id', 'products_params', 'entities_params']

/** Creates the calls for legal documents, cookies, chat, merchants' pages and usage statistics. */
function createMiscellaneousCalls(client: Client, backend: AllCalls) {
  /** The created call loads the URL of a store's legal document, or with `asHtml` the document itself. */
  const createDocumentCall =
    (load: AllCalls['getPrivacyPolicy']) =>
    (merchantId: string, asHtml = false): Promise<string> =>
      load(merchantId).then(({ data, description }) => {
        if (!data?.url) throw new Error(description ?? 'The store has no such document.')
        return asHtml ? client._getHTTP(data.url) : data.url
      })
  const { widgetStat } = backend
  /** Returns a function that calls `send` with the id of this visit as the first argument. */
  const withGuid =
    <Args extends unknown[], Answer>(send: (guid: string, ...args: Args) => Answer) =>
    (...args: Args) =>
      send(client.getGUID(), ...args)
  return {
    getTermsAndConditions: createDocumentCall(backend.getTermsAndConditions),
    getPrivacyPolicy: createDocumentCall(backend.getPrivacyPolicy),
    getReturnAndRefundPolicy: createDocumentCall(backend.getReturnAndRefundPolicy),
    /**
     * Whether the shopper's browser sends the backend's cookies. The checks have this order:
     * - "init" sets a cookie if there is none.
     * - "verify" shows whether the browser sends this cookie.
     * - "approved" tells the backend that the shopper has allowed the cookies.
     */
    cookieCheck: (stage: 'init' | 'verify' | 'approved') =>
      backend.cookieCheck(stage).then(answer => answer.data),
    chat: {
      ...backend.chat,
      newConversation: (participantId: string) => backend.chat.newConversation([participantId]),
    },
    urlData: {
      get: (url: string) => backend.urlData.get(client._sanitizeUrl(url)),
      exists: (url: string) => backend.urlData.exists(client._sanitizeUrl(url)),
    },
    widgetStat: {
      ping: (userAgent: string, page: string, metadata: object = {}) =>
        widgetStat.ping(client.getGUID(), userAgent, reportedUrl(page), metadata),
      appPing: withGuid(widgetStat.appPing),
      appError: withGuid(widgetStat.appError),
      error: (error: string, params: object = {}) =>
        widgetStat.error(client.getGUID(), error, withReportedUrls(params)),
      buy: withGuid(widgetStat.buy),
      location: withGuid(widgetStat.location),
      event: (widgetName: string, eventName: string, params: object) =>
        widgetStat.event(client.getGUID(), widgetName, eventName, withReportedUrls(params)),
    },
  }
}
