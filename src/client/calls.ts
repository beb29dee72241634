import { isBlank } from '../tools/is-blank'
import { succeeded } from './api-result'
import { type BackendCalls, bindOperations } from './bind-operations'
import type { Client } from './client'
import { createItemPayments, toReceiverId } from './item-payments'
import { backendOperations } from './operations'
import type { AddressRecord } from './records/address'
import type { AccountAnswer } from './records/customer'
import type { MerchantMessageRecord } from './records/merchant'
import type { OrderRecord } from './records/order'
import type { OfferType, SearchParams, SearchPreview, Suggestion } from './records/search'
import { PellmoraSDKError } from './sdk-error'

/**
 * All calls of the backend as functions. Most functions just send their arguments, as the table of operations
 * says; the functions that are written out here do more. No function needs `this`, so each can be called
 * without its record.
 */
export function createCalls(client: Client) {
  const backend = bindOperations(client, backendOperations)
  const { payments } = backend
  return {
    ...backend,
    ...catalogueCalls(backend),
    ...siteCalls(client, backend),

    /** The signed-in shopper. Rejects when nobody is signed in. */
    async ifLoggedIn(): Promise<AccountAnswer | undefined> {
      const answer = await backend.currentUser()
      if (!succeeded(answer)) throw answer.description
      return answer.data
    },
    updateCustomer: (field: string, value: unknown) => backend.updateCustomer({ [field]: value }),
    signIn: {
      with: {
        ...backend.signIn.with,
        /** Sends a copy, because the call writes its fields into the record that it gets. */
        apple: (signInData: object, merchantId?: string, bundleId?: string) =>
          backend.signIn.with.apple({ ...signInData }, merchantId, bundleId),
      },
    },
    paymentMethods: (merchantId: string) => backend.paymentMethods(toReceiverId(merchantId)),

    getOrderOptions: (merchantId: string, order: OrderRecord) =>
      backend.getOrderOptions(merchantId, order.offer_type, order),
    getDeliveryTimes: (
      merchantId: string,
      address: AddressRecord | undefined,
      order: OrderRecord,
    ) => backend.getDeliveryTimes(merchantId, { address }, order),
    payments: createItemPayments(payments),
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

function catalogueCalls({ products, merchants: stores }: AllCalls) {
  const merchants = {
    ...stores,
    search(merchantId: string, params?: SearchParams) {
      // Spelled like this since the first release; callers may know the text.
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
    /** Finds stores by their products, by their own fields, or by the id of one supplier. */
    supplyingProducts(
      query: { entity_id?: string; products_params?: object; entities_params?: object },
      merchantFields?: string[],
      limit?: number,
      skip?: number,
    ) {
      const knownFields = Object.fromEntries(
        Object.entries(query ?? {}).filter(([name]) => SUPPLYING_QUERY_FIELDS.includes(name)),
      )
      if (isBlank(knownFields)) throw new PellmoraSDKError('query_params cannot be empty')
      return stores.supplyingProducts({
        ...knownFields,
        merchant_fields: merchantFields,
        limit: limit || 100,
        skip: skip || 0,
      })
    },
    /** Sorts a store's messages into current ones and old ones. */
    getSortedMessages: (messages: MerchantMessageRecord[]) => ({
      old: messages.filter(message => !message.active),
      current: messages.filter(message => message.active),
    }),
  }
  // Both call `merchants.__getContainer`, because other code may have replaced that function.
  const container =
    (type: 'web' | 'app') => (merchantId: string, containerId?: string, params?: SearchParams) =>
      merchants.__getContainer(type, merchantId, containerId, params)

  return {
    merchants: Object.assign(merchants, {
      getWebContainer: container('web'),
      getAppContainer: container('app'),
    }),
    products: {
      ...products,
      search(lat: number, lng: number, params?: SearchParams) {
        if (lat == null || lng == null) throw new Error('lat and lng must be specified.')
        return products.search(lat, lng, params)
      },
      /** Products and keywords for what was typed, at a store or around a place. */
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

const SUPPLYING_QUERY_FIELDS = ['entity_id', 'products_params', 'entities_params']

function siteCalls(client: Client, backend: AllCalls) {
  /** Resolves to the address of a store's legal document, or with `asHtml` to the document's HTML. */
  const document =
    (load: AllCalls['getPrivacyPolicy']) =>
    (merchantId: string, asHtml = false): Promise<string> =>
      load(merchantId).then(({ data, description }) => {
        if (!data?.url) throw new Error(description ?? 'The store has no such document.')
        return asHtml ? client._getHTTP(data.url) : data.url
      })
  const { widgetStat } = backend
  /** Sends the id of this visit as the first argument. */
  const withGuid =
    <Args extends unknown[], Answer>(send: (guid: string, ...args: Args) => Answer) =>
    (...args: Args) =>
      send(client.getGUID(), ...args)
  return {
    getTermsAndConditions: document(backend.getTermsAndConditions),
    getPrivacyPolicy: document(backend.getPrivacyPolicy),
    getReturnAndRefundPolicy: document(backend.getReturnAndRefundPolicy),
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
        widgetStat.ping(client.getGUID(), userAgent, client._sanitizeUrl(page), metadata),
      appPing: withGuid(widgetStat.appPing),
      appError: withGuid(widgetStat.appError),
      error: (error: string, params: object = {}) =>
        widgetStat.error(client.getGUID(), error, params),
      buy: withGuid(widgetStat.buy),
      location: withGuid(widgetStat.location),
      event: withGuid(widgetStat.event),
    },
  }
}
