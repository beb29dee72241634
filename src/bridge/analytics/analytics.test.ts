// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { AnalyticsDispatcher } from './analytics-dispatcher'
import { GoogleAnalytics } from './analytics-google'
import { AnalyticsManager } from './analytics-manager'
import { collectAnalytics } from './collect-analytics'
import { widgetAnalytics } from './widget-analytics'

/**
 * Shared by the tests below, which run in their written order. None of them resets the trackers
 * and pixels that `beforeAll` adds.
 */
const dispatcher = new AnalyticsDispatcher()
const wine = { id: 'w1', name: 'Red', quantity: 2, option: { price: 12 } }
const gin = { id: 'g1', name: 'Gin', quantity: 1, option: { price: 30.5 } }
/**
 * What a reported item holds when the product record has no such data. `list_position` is 1 for
 * the wine and for the gin, even when both are in one order.
 */
const defaultFields = { list_name: '', brand: '', category: '', variant: '', list_position: 1 }
/**
 * The record's number 12 is expected as the text "12". `toEqual` would not accept the number here.
 */
const wineItem = { ...defaultFields, id: 'w1', name: 'Red', quantity: 2, price: '12' }
const ginItem = { ...defaultFields, id: 'g1', name: 'Gin', quantity: 1, price: '30.5' }

// The second `collectAnalytics` call must do nothing. If it registered the listeners again, an
// event could be reported twice, and the exact lists in the tests below would show it.
beforeAll(async () => {
  collectAnalytics()
  collectAnalytics()
  await import('../../../stand-ins/analytics/tag')
  await import('../../../stand-ins/analytics/pixel')
  // Two widgets of the same store add the same trackers.
  AnalyticsManager.getInstance().addGoogleTrackers(['G-1'])
  // "G-1" is known by now, so this call adds only "G-2".
  AnalyticsManager.getInstance().addGoogleTrackers(['G-1', 'G-2'])
  AnalyticsManager.getInstance().addFacebookPixel('P-1')
  // Goes through the widget's event instead of a direct call of the manager, so this route to
  // `addFacebookPixel` is tested too. "P-1" is repeated on purpose.
  widgetAnalytics.initFacebook({ ids: ['P-1', 'P-2'] })
  // The manager's calls wait in `lateProvider` until the script with both classes has been
  // imported.
  await vi.dynamicImportSettled()
  // Drops the commands of the setup, such as the trackers' first `config`, so that the first test
  // finds only its own.
  await takeReceivedCommands()
})

// Removes the `mobile_client` element that the phone app's test puts into the page. While it is
// there, `widgetAnalytics` reports nothing.
beforeEach(() => {
  document.body.innerHTML = ''
})

/** The commands that Google's tag and Facebook's pixel have received since the last call of this function. */
async function takeReceivedCommands() {
  // A report passes through several promises before it becomes a command. A timer fires only after
  // the promise callbacks that are already waiting.
  await new Promise(resolve => setTimeout(resolve))
  // `splice(0)` empties the list in place, so the next call returns only newer commands.
  const tag = window.googleTagCommands?.splice(0)
  const pixel = window.facebookPixelCommands?.splice(0)
  return { tag, pixel }
}
const send_to = ['G-1', 'G-2']

test('a placed order reaches every tracker and pixel once', async () => {
  dispatcher.purchase(
    { merchantId: 'M', getProductsList: () => [wine, gin] },
    { id: 'o1', total_amount: 60, tax_amount: 5.5 },
  )
  // `num_items` adds up the quantities, 2 + 1 = 3, while `contents` has one entry for each
  // product. The value 60 is the order's total, not the products' sum of 2 × 12 + 30.5 = 54.5.
  const purchase = {
    currency: 'USD',
    value: 60,
    contents: [
      { id: 'w1', quantity: 2 },
      { id: 'g1', quantity: 1 },
    ],
    content_ids: ['w1', 'g1'],
    num_items: 3,
    content_type: 'product_group',
  }
  // Google gets a single command that names both trackers in `send_to`, but Facebook gets one
  // command for each pixel.
  expect(await takeReceivedCommands()).toEqual({
    tag: [
      [
        'event',
        'purchase',
        {
          transaction_id: 'o1',
          affiliation: 'M',
          value: 60,
          currency: 'USD',
          tax: 5.5,
          items: [wineItem, ginItem],
          send_to,
        },
      ],
    ],
    pixel: [
      ['trackSingle', 'P-1', 'Purchase', purchase],
      ['trackSingle', 'P-2', 'Purchase', purchase],
    ],
  })
})

/**
 * The value is the price of one bottle, "12", although the wine's quantity is 2.
 */
const winePixelFields = {
  content_name: 'Red',
  content_type: 'product',
  value: '12',
  currency: 'USD',
}

// Each row has a name, the call that reports, and the exact commands expected by Google's tag and
// by Facebook's pixel. An empty list means that this service must receive nothing.
test.each<[what: string, report: () => void, tag: unknown[][], pixel: unknown[][]]>([
  [
    'a product put into the cart',
    () => dispatcher.addToCart(wine),
    [['event', 'add_to_cart', { items: [wineItem], send_to }]],
    ['P-1', 'P-2'].map(id => [
      'trackSingleCustom',
      id,
      'AddToCart',
      { ...winePixelFields, content_ids: ['w1'] },
    ]),
  ],
  [
    'a product taken out of the cart',
    () => dispatcher.removeFromCart(wine),
    [['event', 'remove_from_cart', { items: [wineItem] }]],
    ['P-1', 'P-2'].map(id => ['trackSingle', id, 'RemoveFromCart', winePixelFields]),
  ],
  [
    'a checkout without products',
    () => dispatcher.beginCheckout([]),
    [['event', 'begin_checkout', { items: [], send_to }]],
    [['track', 'InitiateCheckout', { contents: [], content_ids: [], num_items: 0 }]],
  ],
  [
    'a view',
    () => widgetAnalytics.trackView('Wines', '/wines', 'https://shop.example'),
    ['G-1', 'G-2'].map(id => [
      'config',
      id,
      {
        page_title: 'Wines',
        page_location: 'https://shop.example',
        page_path: '/wines',
        page_referrer: '',
      },
    ]),
    [['track', 'PageView']],
  ],
  [
    'an event',
    () => widgetAnalytics.trackEvent('Menu', 'open', 'Reds'),
    [['event', 'open', { event_category: 'Menu', event_label: 'Reds', send_to }]],
    ['P-1', 'P-2'].map(id => ['trackSingle', id, 'open', { category: 'Menu', label: 'Reds' }]),
  ],
  [
    'a tap on “add to cart”',
    () => widgetAnalytics.trackEvent('Product', 'addToCart', 'Red'),
    [['event', 'addToCart', { event_category: 'Product', event_label: 'Red', send_to }]],
    // Facebook gets this event from the dispatcher's `addToCart`.
    [],
  ],
  [
    'a failure',
    () => dispatcher.trackException('No stores'),
    [['event', 'exception', { description: 'No stores', fatal: false, send_to }]],
    [],
  ],
  ['a dimension', () => widgetAnalytics.setDimension(1, 'M'), [['set', 'dimension1', 'M']], []],
])('%s is reported to each analytics service that needs it', async (_, report, tag, pixel) => {
  report()
  expect(await takeReceivedCommands()).toEqual({ tag, pixel })
})

// These purchases have no order record, so another field serves as the transaction's id, such as
// the plan's name for a subscription.
test('the purchase of a subscription, a gift card or a ticket is reported without products', async () => {
  dispatcher.subscriptionSuccess({ plan_name: 'Reds monthly', total_amount: 80 })
  dispatcher.giftCardPurchase({ id: 'c1' })
  dispatcher.eventPurchase({ id: 'e1' }, 25)
  const { tag } = await takeReceivedCommands()
  const common = { currency: 'USD', items: [], send_to }
  // Compares only the third word of each command, its fields. `toEqual` ignores fields that are
  // undefined, so the gift card passes without a value, and all three without a tax.
  expect(tag?.map(([, , purchase]) => purchase)).toEqual([
    { transaction_id: 'Reds monthly', affiliation: 'Subscription', value: 80, ...common },
    { transaction_id: 'c1', affiliation: 'GiftCard', ...common },
    { transaction_id: 'e1', affiliation: 'Event', value: 25, ...common },
  ])
})

// The broken record stands between two good ones. The expected items end before it, so the gin
// after it is not reported either, but the order's id still is.
test('a purchase is reported even if one of its products has a broken record', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  dispatcher.purchase(
    { merchantId: 'M', getProductsList: () => [wine, { ...gin, option: undefined as never }, gin] },
    { id: 'o2', total_amount: 60, tax_amount: 5.5 },
  )
  const { tag } = await takeReceivedCommands()
  // `toMatchObject` allows further fields in the purchase, but a list must have exactly the
  // expected length.
  expect(tag).toMatchObject([['event', 'purchase', { transaction_id: 'o2', items: [wineItem] }]])
  // The error is logged as JSON within the message's text, so its name can be checked here.
  expect(error.mock.lastCall?.[0]).toMatch(/^Failed adding products .*: {"name":"TypeError","mess/)
  error.mockRestore()
})

test('the phone app ignores the events that widgets report', async () => {
  // This element is enough to make `isPhoneApp` return true.
  document.body.innerHTML = '<div id="mobile_client"></div>'
  widgetAnalytics.trackEvent('Menu', 'open')
  dispatcher.trackEvent('Menu', 'close')
  // "open" is dropped by the widget's `report`, while "close" arrives, because the dispatcher's
  // own events are still sent in the phone app.
  expect((await takeReceivedCommands()).tag?.map(([, name]) => name)).toEqual(['close'])
})

test('the store’s dimensions wait until the store has a tracker', async () => {
  // A new instance has no trackers yet, unlike the manager's. It sends to the same `window.gtag`,
  // so its commands land in the same list.
  const google = new GoogleAnalytics()
  google.setDimension(1, 'M')
  expect((await takeReceivedCommands()).tag).toEqual([])
  google.addTrackers(['G-3'])
  // Keeps the first two words of each command, because only the order matters: `set` has to come
  // before the `config` with which the tracker reports its first view.
  const commands = (await takeReceivedCommands()).tag?.map(([command, name]) => [command, name])
  expect(commands).toEqual([
    ['set', 'dimension1'],
    ['config', 'G-3'],
  ])
})
