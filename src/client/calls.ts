import { isBlank } from '../tools/is-blank'
import { succeeded } from './api-result'
import { bindOperations, type CallsOf } from './bind-operations'
import type { Client } from './client'
import { itemPayments, receiverOf } from './item-payments'
import { operations } from './operations'
import type { AddressRecord } from './records/address'
import type { CustomerAnswer } from './records/customer'
import type { MerchantMessageRecord } from './records/merchant'
import type { OrderRecord } from './records/order'
import type { OfferType, SearchParams, SearchPreview, Suggestion } from './records/search'
import { PellmoraSDKError } from './sdk-error'

/**
 * Every operation as a function. Most send their arguments as the table says; those written out
 * here do more. None needs the record that holds it: it can be taken out and called alone.
 */
export function callsOf(client: Client) {
  const wire = bindOperations(client, operations)
  const { payments } = wire
  return {
    ...wire,
    ...catalogueCalls(wire),
    ...siteCalls(client, wire),

    /** The signed-in shopper; fails when there is none. */
    async ifLoggedIn(): Promise<CustomerAnswer | undefined> {
      const answer = await wire.currentUser()
      if (!succeeded(answer)) throw answer.description
      return answer.data
    },
    updateCustomer: (field: string, value: unknown) => wire.updateCustomer({ [field]: value }),
    signIn: {
      with: {
        ...wire.signIn.with,
        /** Takes what the device's sign-in gave, and leaves it as it is. */
        apple: (signInData: object, merchantId?: string, bundleId?: string) =>
          wire.signIn.with.apple({ ...signInData }, merchantId, bundleId),
      },
    },
    paymentMethods: (merchantId: string) => wire.paymentMethods(receiverOf(merchantId)),

    getOrderOptions: (merchantId: string, order: OrderRecord) =>
      wire.getOrderOptions(merchantId, order.offer_type, order),
    getDeliveryTimes: (
      merchantId: string,
      address: AddressRecord | undefined,
      order: OrderRecord,
    ) => wire.getDeliveryTimes(merchantId, { address }, order),
    payments: itemPayments(payments),
    wineClubs: {
      ...wire.wineClubs,
      subscribe: (
        merchantId: string,
        clubId: string,
        offerType: OfferType,
        addressId: string | undefined,
        paymentToken: string,
      ) =>
        wire.wineClubs.subscribe(merchantId, clubId, {
          customer: { address_id: addressId, payment_token: paymentToken },
          order: { offer_type: offerType },
        }),
    },
  }
}

type Wire = CallsOf<typeof operations>

function catalogueCalls({ products, merchants: stores }: Wire) {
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
    /** Stores that have what is asked for: by products, by store, or by one supplier's id. */
    supplyingProducts(
      query: { entity_id?: string; products_params?: object; entities_params?: object },
      merchantFields?: string[],
      limit?: number,
      skip?: number,
    ) {
      const asked = Object.fromEntries(
        Object.entries(query ?? {}).filter(([name]) => SUPPLY_QUERY.includes(name)),
      )
      if (isBlank(asked)) throw new PellmoraSDKError('query_params cannot be empty')
      return stores.supplyingProducts({
        ...asked,
        merchant_fields: merchantFields,
        limit: limit || 100,
        skip: skip || 0,
      })
    },
    getSortedMessages: (messages: MerchantMessageRecord[]) => ({
      old: messages.filter(message => !message.active),
      current: messages.filter(message => message.active),
    }),
  }
  // Both ask through the record, where `__getContainer` may have been replaced.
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
        const place = typeof where === 'string' ? { merchant_id: where } : where
        return products.searchPreview(Object.assign(params, place)).then(answer => {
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

const SUPPLY_QUERY = ['entity_id', 'products_params', 'entities_params']

function siteCalls(client: Client, wire: Wire) {
  /** A document of the store: its address, or with `asHtml` the page itself. */
  const document =
    (ask: Wire['getPrivacyPolicy']) =>
    (merchantId: string, asHtml = false): Promise<string> =>
      ask(merchantId).then(({ data, description }) => {
        if (!data?.url) throw new Error(description ?? 'The store has no such document.')
        return asHtml ? client._getHTTP(data.url) : data.url
      })
  const { widgetStat } = wire
  const counted =
    <Args extends unknown[], Answer>(count: (guid: string, ...args: Args) => Answer) =>
    (...args: Args) =>
      count(client.getGUID(), ...args)
  return {
    getTermsAndConditions: document(wire.getTermsAndConditions),
    getPrivacyPolicy: document(wire.getPrivacyPolicy),
    getReturnAndRefundPolicy: document(wire.getReturnAndRefundPolicy),
    cookieCheck: (stage: 'init' | 'verify' | 'approved') =>
      wire.cookieCheck(stage).then(answer => answer.data),
    chat: {
      ...wire.chat,
      newConversation: (participantId: string) => wire.chat.newConversation([participantId]),
    },
    urlData: {
      get: (url: string) => wire.urlData.get(client._sanitizeUrl(url)),
      exists: (url: string) => wire.urlData.exists(client._sanitizeUrl(url)),
    },
    widgetStat: {
      ping: (userAgent: string, page: string, metadata: object = {}) =>
        widgetStat.ping(client.getGUID(), userAgent, client._sanitizeUrl(page), metadata),
      appPing: counted(widgetStat.appPing),
      appError: counted(widgetStat.appError),
      error: (error: string, params: object = {}) =>
        widgetStat.error(client.getGUID(), error, params),
      buy: counted(widgetStat.buy),
      location: counted(widgetStat.location),
      event: counted(widgetStat.event),
    },
  }
}
