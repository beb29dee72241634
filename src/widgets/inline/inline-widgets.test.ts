// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeEach, expect, test, vi } from 'vitest'
import { COLOR_SHEET_ID } from '../../bridge/colors/color-scheme'
import { DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, register } from '../../bridge/remote-function'
import { actions } from '../../elements/services/actions'
import { inBackground } from '../../tools/in-background'
import { BaseWidget } from '../base-widget'
import { CheckoutInlineWidget } from './checkout-inline-widget'
import { ContainersInlineWidget } from './containers-inline-widget'
import { EventsInlineWidget } from './events-inline-widget'
import { WineClubPlanInlineWidget } from './wine-club-plan-inline-widget'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'
/**
 * Stands for the server in both kinds of request. `beforeEach` doesn't reset it, so an answer set
 * with `mockReturnValue` stays for later tests, while `mockReturnValueOnce` serves one request.
 */
const backend = vi.fn((_url: string): unknown => null)
register('retrieveSourceContent', async source => backend(Object(source).api.url) as never)
register('SDK_doJSON', async ({ url }) => backend(url) as never)

vi.spyOn(BaseWidget.prototype, 'updateUrl').mockImplementation(() => {})
const alertMock = vi.fn()
vi.stubGlobal('alert', alertMock)

let parent: HTMLElement
/**
 * Looks the element up on each call, because `parent` is new for each test. It relies on widgets
 * appending their element last.
 */
const newestElement = () => parent.lastElementChild as HTMLElement & Record<string, unknown>

beforeEach(() => {
  history.replaceState(null, '', '/')
  document.body.innerHTML = '<main></main>'
  parent = document.querySelector('main')!
  // Makes this window a merchant's page.
  pellmoraWidget.hostName = location.origin
  pellmoraWidget.initParams = {} as never
  alertMock.mockReset()
})

// In the first case both parameters are there, and the gift card wins although it comes second in
// the URL: the order of `ITEM_PARAMS` counts. In the second, an empty id is skipped like a missing
// one. Without a parameter, the context is "products", and no `contextId` is set.
test.each([
  ['?event-id=tasting&gift-card-id=fifty', 'gift-card', 'fifty'],
  ['?gift-card-id=&event-id=tasting', 'event', 'tasting'],
  ['?club-id=the%20cellar', 'wine-club', 'the cellar'],
  ['', 'products', undefined],
])('a checkout at %s sells the %s %s', (address, context, contextId) => {
  history.replaceState(null, '', `/${address}`)
  new CheckoutInlineWidget(parent, { merchantId: STORE })
  expect([newestElement().merchantId, newestElement().context, newestElement().contextId]).toEqual([
    STORE,
    context,
    contextId,
  ])
})

test('an inline widget takes colours that are set later', async () => {
  new CheckoutInlineWidget(parent, { merchantId: STORE })
  BaseWidget.setColorScheme({ ...DEFAULT_COLORS, pm_yellow: '#123456' })
  const sheet = () => document.getElementById(COLOR_SHEET_ID)?.textContent ?? ''
  await vi.waitFor(() => expect(sheet()).toContain('#123456'))
})

test('the newest widget on the page performs a banner’s actions one after the other', async () => {
  const heard: unknown[] = []
  // With `existing_element`, the constructor sets up that element at once and requests nothing
  // from `backend`. Both containers share `parent`.
  const placeContainer = () =>
    new ContainersInlineWidget(parent, {
      merchant_id: STORE,
      container_id: 'reds',
      existing_element: parent,
      store_front_url: '/shop?x',
      host_url: 'https://wine.example',
    })
  // Both widgets have callbacks for the same messages, but the second becomes the active widget
  // when it is created. So "first" must never turn up in `heard`.
  for (const name of ['first', 'last']) {
    const widget = placeContainer()
    widget.on('openCategory', params => void heard.push([name, params]))
    widget.on('openProduct', params => void heard.push([name, params]))
  }
  expect(parent.getAttribute('store-url')).toBe('https://wine.example/shop?x')
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {})
  // "showMessage" ends in `alert`. "open_category" becomes "openCategory", and its params reach
  // the callback unchanged. "openEvent" has no callback, so it is only logged, and must not stop
  // the action after it. For "openProduct", the widget turns `id` into `product_id` and adds its
  // own store.
  await actions.performActions([
    { type: 'showMessage', params: { message: 'Cheers' } },
    { type: 'open_category', params: { container_id: 'bubbles' } },
    { type: 'openEvent', params: { event_id: 'tasting' } },
    { type: 'openProduct', params: { id: 'barolo' } },
  ])
  expect(alertMock.mock.calls).toEqual([['Cheers']])
  expect(heard).toEqual([
    ['last', { container_id: 'bubbles' }],
    ['last', { merchant_id: STORE, product_id: 'barolo' }],
  ])
  expect(complaint.mock.calls[0]![0]).toBe('Could not find action implementation for')
  complaint.mockRestore()

  // A checkout is now the newest widget, but can't open products. So the container's widget does it.
  new CheckoutInlineWidget(parent, { merchantId: STORE })
  await actions.performAction('openProduct', { id: 'chablis' })
  expect(heard.at(-1)).toEqual(['last', { merchant_id: STORE, product_id: 'chablis' }])
})

test('each container opens products of its own store after a plug-in has replaced all elements by copies', async () => {
  const opened: unknown[] = []
  for (const merchant_id of ['providence', 'newport']) {
    // One answer for the request of this widget's `load`. Empty data is enough, because `load`
    // only checks that there is some.
    backend.mockReturnValueOnce({ result: 0, data: {} })
    const section = parent.appendChild(document.createElement('section'))
    const widget = new ContainersInlineWidget(section, { merchant_id, container_id: 'reds' })
    widget.on('openProduct', product => void opened.push(product))
    // `load` sets `customElement` only after the answer has come. Until then, a click couldn't
    // make this widget the active one.
    await vi.waitFor(() => expect(widget.customElement).toBeDefined())
  }
  const containers = [...document.querySelectorAll<HTMLElement>('section > *')]
  // Assigning `innerHTML` parses the whole body anew, so the page now has copies without listeners
  // or properties. `containers` was collected before and still holds the originals, so the next
  // line can wait until these are back in the document.
  document.body.innerHTML += '<p>Cookies?</p>'
  await vi.waitFor(() => expect(containers.every(container => container.isConnected)).toBe(true))
  for (const container of containers) {
    // The widget listens for clicks on the window, which a click reaches only from an element in
    // the document. Without the click, the widget created last, "newport", would open both
    // products.
    container.click()
    await actions.performAction('openProduct', { id: 'barolo' })
  }
  expect(opened).toEqual([
    { merchant_id: 'providence', product_id: 'barolo' },
    { merchant_id: 'newport', product_id: 'barolo' },
  ])
})

test('the page shows the club that its URL names', async () => {
  const clubs = [{ id: 'reds' }, { id: 'whites', subscribed: false }]
  backend.mockReturnValue({ result: 0, data: clubs })
  history.replaceState(null, '', '/?club-id=whites')
  const widget = new WineClubPlanInlineWidget(parent, { merchantId: STORE })
  const joined = vi.fn()
  widget.on('goToCheckout', joined)
  await vi.waitFor(() => expect(newestElement().club).toEqual(clubs[1]))
  newestElement().dispatchEvent(new CustomEvent('subscribeClub', { detail: clubs[1] }))
  expect(joined).toHaveBeenCalledWith({ club: clubs[1], merchantId: STORE })
  // No club has this id, so the first club is shown instead. `replaceState` fires no `popstate`,
  // so the test dispatches it. The next check doesn't wait: the widget has to update within the
  // event.
  history.replaceState(null, '', '/?club-id=gone')
  dispatchEvent(new PopStateEvent('popstate'))
  expect(newestElement().club).toEqual(clubs[0])

  // The URL still names a club that doesn't exist, so the first club stays on show. Its
  // `subscribed` can only come from this new answer.
  backend.mockReturnValue({ result: 0, data: [{ id: 'reds', subscribed: true }] })
  inBackground(call('Cart_subscriptionSuccess', {} as never))
  await vi.waitFor(() => expect(newestElement().club).toHaveProperty('subscribed', true))
})

// This test must be the last: it adds a frame, to which the calls in all later tests would go.
test('the list of events is hidden while the page’s URL names an event', () => {
  const events = new EventsInlineWidget(parent, { merchant_id: STORE })
  // The spy still calls the real method. It is set after the constructor, so it records only what
  // the steps below open.
  const open = vi.spyOn(events.singleEventWidget, 'showEvent')
  const isListShown = () => events.customElement.style.display !== 'none'
  // jsdom has no `scrollIntoView`, and `showSingleEventWidget` calls it here, because no step
  // passes `noScroll`.
  events.innerElementWrapper.scrollIntoView = () => {}
  // The list is the newest element, since the constructor appends the frame's wrapper before it.
  // The event has no `merchant_id`, so the widget's own store is used.
  newestElement().dispatchEvent(new CustomEvent('notifyEventClick', { detail: { id: 'tasting' } }))
  expect([location.search, isListShown()]).toEqual(['?event-id=tasting', false])
  const goTo = (state: unknown, address: string) => {
    history.replaceState(state, '', address)
    dispatchEvent(new PopStateEvent('popstate', { state }))
  }
  // Without a state, the widget looks for an event in the URL. There is none either, so the list
  // comes back.
  goTo(null, '/')
  expect(isListShown()).toBe(true)
  // Here the event and its store come from the history entry's state: "other" replaces the
  // widget's own store.
  goTo({ pm_event_id: 'dinner', pm_merchant_id: 'other' }, '/?event-id=dinner')
  expect([isListShown(), open.mock.lastCall]).toEqual([false, ['other', 'dinner']])
})
