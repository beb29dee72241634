// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeEach, expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { customerStore } from '../../models/customer-store'
import { inBackground } from '../../tools/in-background'
import { actions } from './actions'
import { addressManager } from './address-manager'
import { backendApi } from './backend-api'
import { getParamsFromUrl, setLocationHashParam } from './page-params'
import { shopper } from './shopper'

const backend = vi.fn((_: BackendRequest): unknown => ({ result: 0 }))
const storage = new Map<string, string>()

// Registered once for all tests. The function looks up its answer in `backend` at each call, so a
// test changes the answer through the mock and doesn't have to register again.
register('SDK_doJSON', async request => backend(request) as never)
register('Customer_getCustomer', async () => ({}))
register('Storage_dispatchAction', async ({ action_name, action_params }) => {
  // Values are kept as text. A request to store falls through to the next line too, and a key that
  // was never stored is answered with null.
  if (action_name === 'store') storage.set(action_params.key, String(action_params.value))
  return storage.get(action_params.key) ?? null
})

// Only the mock and the storage are reset. Registered functions, listeners and the shared stores
// live on, so a test can meet what an earlier one has left there.
beforeEach(() => {
  backend.mockReset()
  storage.clear()
})

test('a backend call that fails says why', async () => {
  // The result is the text '0' here and the number 0 in other tests. Both have to count as
  // accepted.
  backend.mockReturnValueOnce({ result: '0', data: { keywords: [] } })
  expect(await backendApi.getSearchPreview('a,b', 'red')).toEqual({ keywords: [] })
  expect(backend).toHaveBeenCalledWith({
    method: 'GET',
    url: 'products/search_preview.json',
    data: { text: 'red', merchant_ids: ['a', 'b'] },
  })
  await backendApi.merchantsSearch(['a', 'b'], { text: 'red' })
  expect(backend).toHaveBeenLastCalledWith({
    method: 'GET',
    url: 'products/search.json',
    data: { text: 'red', merchant_ids: ['a', 'b'] },
  })
  // The call rejects with the description itself, a plain text and not an `Error`, which is why
  // `toBe` can compare it.
  backend.mockReturnValueOnce({ result: 3, description: 'No such store' })
  await expect(backendApi.getSearchPreview('a', 'red')).rejects.toBe('No such store')
  // An answer without any content has no description to pass on, so the call has to fail with a
  // general text.
  backend.mockReturnValueOnce(undefined)
  await expect(backendApi.currentUser()).rejects.toMatch('try again')
})

test('on a merchant’s page without the shop, a form reaches the backend, and the coupon in its answer the cart', async () => {
  document.body.innerHTML = '<input id="email" value="ann@example.com">'
  backend.mockReturnValueOnce({ result: 0, data: { code: 'WELCOME' } })
  const changeCart = vi.fn()
  register('Cart_dispatchAction', changeCart)
  // The value of `email` is read from the element that matches '#email'. The template in
  // `transform_success` takes `code` from the backend's answer, so `coupon_name` becomes
  // 'WELCOME'.
  const params = {
    endpoint_url: 'newsletter.json',
    post_data: { email: { type: 'selector', value: '#email' } },
    transform_success: { coupon_name: '{{response_data.code}}' },
  }
  // The coupon action has no params of its own. It can only get the coupon's name from the result
  // of the form before it.
  await actions.performActions([{ type: 'post_to_url', params }, { type: 'coupon' }])
  const data = { email: 'ann@example.com' }
  expect(backend).toHaveBeenCalledWith({ method: 'POST', url: 'newsletter.json', data })
  const change = { action_name: 'USE_COUPON', action_params: 'WELCOME' }
  // The cart's change may arrive after `performActions` has finished, so this check is repeated
  // until it passes.
  await vi.waitFor(() => expect(changeCart).toHaveBeenCalledWith(change))
})

test('a shopper without addresses and cards counts as signed in', async () => {
  // The backend may send null instead of an empty list. The shopper's record must have empty lists
  // then, so that code which loops over them needs no check.
  const customer_user = { id: 'june', customer_info: { addresses: null }, credit_cards: null }
  backend.mockReturnValueOnce({ result: 0, data: { customer_user } })
  await shopper.load()
  expect(shopper.customer).toMatchObject({ id: 'june', allAddresses: [], creditCards: [] })
})

test('a favourite changes only when the backend has accepted that', async () => {
  const product = { id: 'p/1', merchants: [{ merchant_id: 'm1' }], customer_favorite: false }
  backend.mockReturnValueOnce({ result: 2, description: 'Sign in first' })
  await expect(backendApi.toggleFavorite(product)).rejects.toBe('Sign in first')
  expect(product.customer_favorite).toBe(false)
  // Not `mockReturnValueOnce`, because both of the following calls need an accepted answer.
  backend.mockReturnValue({ result: 0 })
  expect(await backendApi.toggleFavorite(product)).toBe(true)
  expect(await backendApi.toggleFavorite(product)).toBe(false)
  // The slash in the id 'p/1' must be encoded, or it would add a segment to the path. The first
  // POST is the refused one. It left the product unmarked, so the next toggle sends POST again,
  // and only the third sends DELETE.
  const url = 'users/customer/merchant/m1/favorite_product/p%2F1.json'
  expect(backend.mock.calls.map(([{ method, url }]) => [method, url])).toEqual([
    ['POST', url],
    ['POST', url],
    ['DELETE', url],
  ])
})

test('an action gets the result of the action before it', async () => {
  pellmoraWidget.__currentWidgetName = 'StoreFront'
  const performed: unknown[] = []
  register('StoreFront_performAction', async request => {
    performed.push(request)
    return { found: performed.length }
  })
  await actions.performActions([
    { type: 'openCategory', params: { container_id: 'c' } },
    { type: 'showMessage', params: { message: 'm' } },
  ])
  // The first action returns `{ found: 1 }`, which is merged into the params of the second, beside
  // its own `message`.
  expect(performed).toMatchObject([
    { action: 'openCategory', params: { container_id: 'c' } },
    { action: 'showMessage', params: { found: 1, message: 'm' } },
  ])
  expect(await actions.performActions()).toEqual({})
})

test('the customer stays undefined until it is known whether somebody is signed in', async () => {
  const listener = vi.fn()
  customerStore().onCustomerChange(listener)
  // Gives the empty record registered above time to arrive. It must not be taken for a shopper who
  // is signed out, which null stands for.
  await call('Customer_getCustomer')
  expect(customerStore().getCustomer()).toBeUndefined()
  inBackground(call('Customer_CustomerChanged', null))
  // Compares the whole list of calls, so it also fails if the empty record was reported to the
  // listener.
  await vi.waitFor(() => expect(listener.mock.calls).toEqual([[null]]))
  expect(customerStore().getCustomer()).toBeNull()
})

test('only a place with an address is stored', async () => {
  const listener = vi.fn()
  addressManager.onChange(listener)
  addressManager.storeAddress({ place_id: 'nowhere' })
  expect(await addressManager.getLastLocation()).toEqual({ address: null, addressObj: null })
  addressManager.storeAddress({ formatted_address: '1 Main St' })
  expect((await addressManager.getLastLocation()).address).toBe('1 Main St')
  // The place without an address must not reach the listener either, so two calls of
  // `storeAddress` give one report.
  expect(listener).toHaveBeenCalledOnce()
  // Written past `addressManager`, to imitate a value that is already in the shopper's storage.
  storage.set('lastKnownLocation', 'undefined')
  expect((await addressManager.getLastLocation()).address).toBeNull()
})

test('a parameter is written into the hash only if the hash already has it', () => {
  const filter_params = { event_state: 'past', of: { a: 1 } }
  history.replaceState(null, '', '/?a=1&b=%22x%22#/events')
  setLocationHashParam('filter_params', { filter_params })
  expect(location.hash).toBe('#/events')
  location.hash = '#/events&filter_params=old&x'
  setLocationHashParam('filter_params', { filter_params })
  // The JSON has three colons, and `replace` with a text changes only the first. The one after
  // "event_state" is plain, and the other two stay '%3A'.
  const text = encodeURIComponent(JSON.stringify(filter_params)).replace('%3A', ':')
  expect(location.hash).toBe(`#/events?filter_params=${text}&x`)

  // `from=mail` is left out because `mail` isn't JSON, while `a=1` gives the number 1. The
  // parameter in the hash is read back to the same object, with its plain colon and its encoded
  // ones.
  history.replaceState(null, '', `/?a=1&from=mail#/events?filter_params=${text}`)
  expect(getParamsFromUrl()).toEqual({ a: 1, filter_params })
})
