import { beforeEach, describe, expect, test, vi } from 'vitest'
import { backendSettings } from '../tools/backend-settings'
import type { ApiResult } from './api-result'
import { type BackendClient, createBackendClient, orvix } from './orvix'
import type { OrderRecord } from './records/order'
import type { RequestSettings } from './send-request'

let client: BackendClient
let sent: RequestSettings[]
let answer: ApiResult

beforeEach(() => {
  client = recordRequests(createBackendClient())
  sent = []
  answer = { result: 0 }
})

/** Makes the client note its requests in `sent`, and answer them with `answer`. */
function recordRequests(client: BackendClient) {
  client._performAjaxCall = async request => {
    sent.push({ ...request, data: { ...request.data } })
    return answer
  }
  return client
}

/** The last request's method and path, and its data without the fields that all requests have. */
function lastRequest() {
  const { type, url, data } = sent.at(-1) as RequestSettings
  const { api_key, sdk_guid, client_origin, ...own } = data as Record<string, unknown>
  return [`${type} ${url.replace(`${backendSettings.productionApiHost}/api/v1/`, '')}`, own]
}

describe('operations that do more than send their arguments', () => {
  const order = { offer_type: 'delivery', products: [] } as OrderRecord

  test.each<[string, () => unknown, string, object]>([
    [
      'ids stay one segment of the path',
      () => client.merchants.getEvent('../a', 'b?c#d'),
      'GET merchants/..%2Fa/events/b%3Fc%23d.json',
      {},
    ],
    [
      'the id ".." does not lead to another path',
      () => client.products.getProductContainer('..', 'm1'),
      'GET merchants/m1/product_categories/%252E%252E',
      {},
    ],
    [
      'a store’s home page is requested by the store’s id only',
      () => client.merchants.getWebContainer('m1'),
      'GET merchants/m1/web_categories.json',
      { with_open_category_id: true },
    ],
    [
      'a page of the phone app, with filters for its products',
      () => client.merchants.getAppContainer('m1', 'c1', { views: ['wine'] }),
      'GET merchants/m1/app_categories.json',
      { with_open_category_id: true, container_id: 'c1', search_params: { views: ['wine'] } },
    ],
    [
      'a review has the ids of store and product in its path and in its data',
      () => client.merchants.customerReview('m1', 'p1', 'Fine', 5),
      'POST merchants/m1/product/p1/customer_review.json',
      { merchant_id: 'm1', product_id: 'p1', review: 'Fine', rating: 5 },
    ],
    [
      'a search for supplying stores leaves out unknown fields',
      () =>
        client.merchants.supplyingProducts({ products_params: {}, x: 1 } as object, ['name'], 0),
      'GET supply_chain/merchants.json',
      { products_params: {}, merchant_fields: ['name'], limit: 100, skip: 0 },
    ],
    [
      'a search preview at a store',
      () => client.products.searchPreview('m1', { offer_type: undefined, text: 'red' }),
      'GET products/search_preview.json',
      { merchant_id: 'm1', offer_type: undefined, text: 'red' },
    ],
    [
      'a search preview around a place',
      () => client.products.searchPreview({ lat: 0, lng: 1 }, { offer_type: 'delivery' }),
      'GET products/search_preview.json',
      { lat: 0, lng: 1, offer_type: 'delivery' },
    ],
    [
      'autocomplete without a store',
      () => client.products.searchAutocomplete('cab'),
      'GET products/search_autocomplete.json',
      { term: 'cab' },
    ],
    [
      'autocomplete at a store',
      () => client.products.searchAutocomplete('cab', 'm1'),
      'GET products/search_autocomplete.json',
      { term: 'cab', merchant_Id: 'm1' },
    ],
    [
      'a page’s data is requested by the page’s URL, without test switches like “pellmora-staging”',
      () => client.urlData.get('https://a.example/?x=1&pellmora-staging'),
      'GET widget_input.json',
      { url: 'https://a.example/?x=1' },
    ],
    [
      'whether an account exists, by phone alone',
      () => client.signUpAvailability('', '+1'),
      'POST users/customer/sign_up_availability.json',
      { phone_number: '+1' },
    ],
    [
      'a change of one field of the shopper’s account',
      () => client.updateCustomer('email', 'a@b.example'),
      'POST users/customer.json',
      { email: 'a@b.example' },
    ],
    [
      'fields of Apple’s data do not replace our own fields for store and provider',
      () =>
        client.signIn.with.apple({ code: 'x', provider: 'y', merchant_id: 'z' }, undefined, 'b'),
      'POST users/customer/openid_sign_in.json',
      { code: 'x', provider: 'apple', merchant_id: undefined, bundle_id: 'b' },
    ],
    [
      'delivery times for an address',
      () => client.getDeliveryTimes('m1', { zipcode: '1' }, order),
      'GET transactions/delivery_times.json',
      { merchant_id: 'm1', customer: { address: { zipcode: '1' } }, order },
    ],
    [
      'a request for order options has the offer type in the order and beside it',
      () => client.getOrderOptions('m1', order),
      'GET transactions/order_options.json',
      { merchant_id: 'm1', offer_type: 'delivery', order },
    ],
    [
      'the store is the receiver of a payment for tickets',
      () => client.payments.placeOrder('m1', 'card', []),
      'POST payments/customers/orders',
      { payment_receiver: 'm1_merchant', payment_method_id: 'card', order_items: [] },
    ],
    [
      'a subscription',
      () => client.wineClubs.subscribe('m1', 'c1', 'shipping', undefined, 'card'),
      'POST wine_clubs/m1/c1.json',
      {
        customer: { address_id: undefined, payment_token: 'card' },
        order: { offer_type: 'shipping' },
      },
    ],
  ])('%s', (_, call, request, fields) => {
    call()
    expect(lastRequest()).toEqual([request, fields])
  })

  test('a function can be called without the group that it belongs to', () => {
    const { removeFavorite } = client.favorites
    removeFavorite('m1', 'p1')
    expect(lastRequest()[0]).toBe('DELETE users/customer/merchant/m1/favorite_product/p1.json')
  })

  test('a call writes its own fields over those in the caller’s record', () => {
    const changes = { is_default: true, card_token: 'other', api_key: 'other' }
    client.updateCreditCard('card', changes)
    expect(changes).toMatchObject({ card_token: 'card', api_key: client.getAPIKey() })
  })

  test('statistics are sent with the id of this visit, and a ping without the site’s key', () => {
    client.setGUID('g1')
    client.widgetStat.ping('UA', 'https://a.example/?pellmora-local')
    expect(sent.at(-1)?.data).toEqual({
      _type: 'WidgetPingStat',
      guid: 'g1',
      user_agent: 'UA',
      url_origin: 'https://a.example/',
      metadata: {},
    })
    client.widgetStat.event('Chat', 'loaded', {})
    expect(sent.at(-1)?.data).toMatchObject({ guid: 'g1', sdk_guid: 'g1', event_name: 'loaded' })
  })
})

describe('calls that return something other than the whole answer', () => {
  test('`ifLoggedIn` resolves to the shopper’s account, or rejects with the backend’s reason', async () => {
    answer = { result: '0', data: { customer_user: { id: 'c1' } } }
    expect(await client.ifLoggedIn()).toEqual(answer.data)
    answer = { result: 2, description: 'Sign in first' }
    await expect(client.ifLoggedIn()).rejects.toBe('Sign in first')
  })

  test('`getSentOrders` resolves to the orders at one store', async () => {
    const sentTo = (node_id: string) => ({ id: node_id, receiver: { node_id } })
    answer = { result: 0, data: [sentTo('m1'), sentTo('m2')] }
    expect(await client.payments.getSentOrders('m1', 'event')).toEqual([sentTo('m1')])
    answer = { result: 0 }
    expect(await client.payments.getSentOrders('m1', 'event')).toEqual([])
    answer = { result: 3 }
    expect(await client.payments.getSentOrders('m1', 'event')).toBeUndefined()
  })

  test('`getPrivacyPolicy` resolves to the document’s URL, or to its text', async () => {
    answer = { result: 0, data: { url: 'https://host.example/terms' } }
    expect(await client.getPrivacyPolicy('m1')).toBe('https://host.example/terms')
    expect(sent).toHaveLength(1)
    await client.getPrivacyPolicy('m1', true)
    expect(sent.at(-1)).toEqual({
      type: 'GET',
      url: 'https://host.example/terms',
      dataType: 'html',
      xhrFields: { withCredentials: false },
      data: {},
    })
    answer = { result: 5, description: 'None here' }
    await expect(client.getPrivacyPolicy('m1', true)).rejects.toThrow('None here')
  })

  test('when the backend refuses a suggestion or a search preview, the promise rejects', async () => {
    answer = { result: 1 }
    await expect(client.products.searchAutocomplete('cab')).rejects.toBe(
      'Received a bad response from autocomplete: {"result":1}',
    )
    await expect(client.products.searchPreview('m1', { offer_type: 'delivery' })).rejects.toEqual({
      result: 1,
    })
  })
})

test('a list is loaded page by page', () => {
  const pages = client.merchants.search('m1', { text: 'red' }).limit(20)
  expect(sent).toEqual([])
  pages.skip(0).on()
  client.setGUID('g2')
  pages.skip(20).order('name ASC').on()
  const fields = { text: 'red', new_style: true, merchant_id: 'm1', limit: 20 }
  expect(sent.map(request => request.data)).toMatchObject([
    { ...fields, skip: 0 },
    { ...fields, skip: 20, order: 'name ASC', sdk_guid: 'g2' },
  ])
  expect(sent[0]?.data).not.toHaveProperty('order')
})

test('after `_doJSON` or `_do` is replaced, its requests go through the new function', async () => {
  const { getTotal } = client
  const pages = client.getOrderHistory('m1')
  const asked: unknown[] = []
  const before = client._doJSON
  client._doJSON = (...request) => {
    asked.push(request.slice(0, 2))
    return before(...request)
  }
  getTotal({}, { offer_type: 'pick_up', products: [] })
  pages.on()
  client.widgetStat.error('Broken')
  expect(asked).toEqual([
    ['GET', 'transactions/get_total.json'],
    ['GET', 'users/customer/merchant/m1/order_history.json'],
    ['POST', 'widget_stat.json'],
  ])

  client._do = vi.fn(client._do)
  client.currentUser()
  client._getHTTP('https://host.example/a.js')
  expect(client._do).toHaveBeenCalledTimes(2)
  expect(sent).toHaveLength(5)
})

test('`_getHTTP` sends no cookies, because merchants’ pages can load any URL with it', async () => {
  const fetched = vi.fn(async (_url: string, _init: RequestInit) => new Response('{"result": 0}'))
  vi.stubGlobal('fetch', fetched)
  const client = createBackendClient()
  await client.currentUser()
  await client._getHTTP(client._getUrl('users/customer/current.json'))
  vi.unstubAllGlobals()
  expect(fetched.mock.calls.map(([, init]) => init.credentials)).toEqual(['include', 'omit'])
})

test('wrong arguments throw before anything is sent or changed', () => {
  const fresh = recordRequests(createBackendClient({}, ''))
  fresh.setAPIKey('k1')
  fresh.setGUID('g1')
  const refused: [() => unknown, string][] = [
    [() => fresh.currentUser(), 'SDK must be initialized before any use'],
    [
      () => fresh.init({ api_key: '', api_host: 'pellmora-local' }),
      'init must be call with api_key',
    ],
    [() => fresh.setGUID(''), 'guid must be a non-empty string, got: '],
    [() => fresh.setAPIKey(5 as never), 'key must be a non-empty string, got: 5'],
    [() => fresh.merchants.supplyingProducts({ entity_id: '' }), 'query_params cannot be empty'],
  ]
  for (const [call, message] of refused) {
    expect(call).toThrow(expect.objectContaining({ name: 'PellmoraSDKError', message }))
  }
  const incomplete: [() => unknown, string][] = [
    [() => fresh.products.search(1, undefined as never), 'lat and lng must be specified.'],
    [() => fresh.merchants.search(''), 'merchnat id must be specified.'],
    [() => fresh.merchants.merchantsSearch(null as never), 'merchnat ids must be specified.'],
    [
      () => fresh.products.searchPreview({ merchant_id: 'm1' } as never, {}),
      'Either :merchant_id or [:lng, :lat] is required.',
    ],
    [() => fresh.products.searchPreview(5 as never, {}), 'Invalid Params'],
    [() => fresh.products.searchPreview('m1', {}), "Offer type wasn't provided."],
  ]
  for (const [call, message] of incomplete) expect(call).toThrow(new Error(message))

  expect(sent).toEqual([])
  expect([fresh.getAPIKey(), fresh.getGUID(), fresh.getAPIHost()]).toEqual([
    'k1',
    'g1',
    backendSettings.productionApiHost,
  ])
  fresh.widgetStat.appPing('app', '1', undefined, {})
  expect(sent).toHaveLength(1)
})

test('setAPIHost takes only the three known hosts, setAPIHostByOrigin any host', () => {
  client.init({ api_key: 'k', api_host: 'https://shop.example/?pellmora-staging', api_guid: '' })
  expect(client.getAPIHost()).toBe(backendSettings.stagingApiHost)
  client.setAPIHost(backendSettings.localApiHost)
  expect(client.getAPIHost()).toBe(backendSettings.localApiHost)
  for (const unknown of ['https://evil.example', null]) {
    client.setAPIHost(backendSettings.localApiHost)
    client.setAPIHost(unknown)
    expect(client.getAPIHost()).toBe(backendSettings.productionApiHost)
  }
  client.setAPIHostByOrigin('http://127.0.0.1:4000')
  expect(client._getUrl('check.json')).toBe('http://127.0.0.1:4000/api/v1/check.json')
  expect(client.getGUID()).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/)
})

test('the client becomes part of the global `Orvix`, next to the classes that are already there', () => {
  const CartStore = class {}
  globalThis.Orvix = { CartStore }
  expect(orvix()).toBe(globalThis.Orvix)
  expect(globalThis.Orvix).toMatchObject({ CartStore, getJSON: expect.any(Function) })
})
