// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import type { CartContent } from '../bridge/cart-calls'
import { call } from '../bridge/remote-function'
import { BaseWidget } from './base-widget'
import { CartWidget } from './cart-widget'
import { EventsWidget } from './events-widget'
import { shopUrlWithAction } from './notifications-widget'

/**
 * The id has 24 characters, the only length that `storeIn` in `untrusted-routes.ts` accepts as a
 * store.
 */
const STORE = '64b0c7d1e2f3a4b5c6d7e801'

vi.spyOn(BaseWidget.prototype, 'updateUrl').mockImplementation(() => {})

function createEventsWidget() {
  // Replacing the whole body also drops the frame that an earlier test left behind.
  document.body.innerHTML = '<div id="here"></div>'
  return new EventsWidget('here', { merchant_id: STORE, disable_location_hash_sync: true })
}

test.each([
  ['/', ''],
  [
    '/?event-state=past&event-search=rum%20%26%20cigars',
    '{"event_state":"past","event_search":"rum%20%26%20cigars"}',
  ],
  ['/#event-search=caf%C3%A9', '{"event_search":"caf%C3%A9"}'],
])('a page at %s opens the events that its address asks for', (address, filter) => {
  // The address must be in place before the widget is created, because the frame's `src` is read
  // straight after construction.
  history.replaceState(null, '', address)
  const { src } = createEventsWidget().iframe!.frame!
  // The first row has no filter, so `query` falls back to an empty string. The filter is escaped
  // as a whole: decoding it once gives back the JSON, in which the search text still reads
  // `rum%20%26%20cigars`.
  const [route, query = ''] = src.split('#')[1]!.split('?filter_params=')
  expect(route).toBe(`/widget/${STORE}/events`)
  expect(decodeURIComponent(query)).toBe(filter)
})

test('a link that was cut off opens the store’s first screen', () => {
  // With 12 of its 24 characters the id no longer counts as a store. The route has 21 characters,
  // so `UntrustedRoutes.read` doesn't reject it as too short; `onlyWithStore` is the check that
  // turns it down when the widget has a store.
  const route = encodeURIComponent(`#/widget/${STORE.slice(0, 12)}`)
  history.replaceState(null, '', `/#EventsLocationHash=${route}`)
  expect(createEventsWidget().widget_url_hash).toBe(`#/widget/${STORE}/events`)
})

test('when a widget’s page loads again in a moved frame, it gets the merchant’s settings again', async () => {
  const events = createEventsWidget()
  const calls = vi.spyOn(events, 'makeCall').mockResolvedValue(undefined as never)
  void events.canUseExternalCheckout(true)
  // Forgets the first call, so that only a repeated one can satisfy the expectation below.
  calls.mockClear()
  // Plays the part of the page that has loaded again: on `innerReady` the widget runs what it has
  // kept in `callsToRepeat`.
  await call('Events_innerReady', undefined, true)
  expect(calls.mock.calls).toContainEqual(['canUseExternalCheckout', true])
})

test('the merchant’s callback answers the cart’s page when the cart changes', async () => {
  document.body.innerHTML = '<div id="here"></div>'
  const cart = new CartWidget('here')
  // The content below has one product, so the callback returns 1. `call` must resolve to that
  // value, which shows that the answer travels back to the page.
  cart.onCartContentChange(({ products }) => products?.length)
  const content = { products: [{ id: 'barbera' }] } as CartContent
  expect(await call('Cart_cartContentChanged', content, true)).toBe(1)
})

test('a cart whose frame was moved gets back what it had before', async () => {
  document.body.innerHTML = '<div id="here"></div>'
  const cart = new CartWidget('here', { disable_location_hash_sync: true })
  const calls = vi.spyOn(cart, 'makeCall').mockResolvedValue(undefined as never)
  const content = { products: [{ id: 'barbera', quantity: 2 }] } as CartContent
  // The cart's page reports its content first, since this report is what the widget later has to
  // give back.
  await call('Cart_cartContentChanged', content, true)
  void cart.setOrigin('https://cellar.example/')
  calls.mockClear()
  await call('Cart_innerReady', undefined, true)
  expect(calls.mock.calls).toContainEqual(['restore', content])
  expect(calls.mock.calls).toContainEqual(['sourceURL', 'https://cellar.example/'])
})

// An address without a hash gets `#` before `&performAction=`, while one that has a hash is only
// extended. A relative address is resolved against the page's origin.
test.each([
  ['https://shop.example/wines', 'https://shop.example/wines#&performAction='],
  ['https://shop.example/#!/wines', 'https://shop.example/#!/wines&performAction='],
  ['/wines', `${location.origin}/wines#&performAction=`],
])('with a shop at %s a notification’s button leads to %s…', (store_front_url, address) => {
  const wanted = { action: 'openProductSearch', params: { text: 'rum & cigars #1' } }
  // The lookbehind splits after `performAction=` without consuming it, so the first piece can be
  // compared with the table as it is. The space, `&` and `#` in the search text must come through
  // the escaping unchanged.
  const [addressStart, text = ''] = shopUrlWithAction(store_front_url, wanted).split(
    /(?<=performAction=)/,
  )
  expect([addressStart, JSON.parse(decodeURIComponent(text))]).toEqual([address, wanted])
})
