// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeAll, expect, test, vi } from 'vitest'
import { webConfig } from '../../../stand-ins/backend/shop/site'
import { createDefaultStores, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { AnalyticsDispatcher } from '../../bridge/analytics/analytics-dispatcher'
import type { DeployerConfig, SideButton } from './provider-config'
import { CartAndProfileProvider, PortfolioProvider, StoreFrontProvider } from './providers'
import type { WebProvider } from './web-provider'

/**
 * Shared by the tests. They may change a provider's `config` freely, because `configFromBackend`
 * builds a new object for each provider.
 */
const site = webConfig(createDefaultStores())
/**
 * Waits for code that is imported on demand, then 20 ms more for work that this code has put off.
 */
async function waitForReports() {
  await vi.dynamicImportSettled()
  await new Promise(resolve => setTimeout(resolve, 20))
}

beforeAll(async () => {
  // Merchants' own servers can put the site's configuration into the page. Then no request is sent for it.
  window.pellmoraWidgetAPIResourceStorage = { 'web_data/tarrow-finch.json': site }
  // `startTrackers` reads the campaign from the address, so this has to be set before a test
  // starts the trackers.
  history.replaceState(null, '', '/?utm_source=letter&utm_medium=mail')
})

test('two parts of the shop on one page share their trackers', async () => {
  for (const Provider of [StoreFrontProvider, CartAndProfileProvider]) {
    // The constructor copies `web_id` to `webId`. Without that, `getConfig` would take the
    // settings from the page.
    const provider = new Provider({ web_id: 'tarrow-finch' })
    expect(await provider.getConfig()).toMatchObject({ merchantId: PROVIDENCE_ID })
    provider.analytics.initAnalytics()
  }
  await import('../../../stand-ins/analytics/tag')
  await import('../../../stand-ins/analytics/pixel')
  await waitForReports()
  // `splice(0)` also empties the queue, so each call returns only the commands since the previous
  // one.
  const commands = () => window.googleTagCommands?.splice(0) ?? []
  const started = commands()
  // The dimensions have to come before `config`. They are the store, `utm_medium` and
  // `utm_source`, in this order, so "mail" precedes "letter".
  expect(started.slice(1, 5)).toEqual([
    ['set', 'dimension1', PROVIDENCE_ID],
    ['set', 'dimension2', 'mail'],
    ['set', 'dimension3', 'letter'],
    ['config', 'G-TARROW', expect.anything()],
  ])
  // Counts over the whole queue, because a second `config` from the second provider could come
  // after the slice above.
  expect(started.filter(([command]) => command === 'config')).toHaveLength(1)
  const pixel = window.facebookPixelCommands?.splice(0) ?? []
  expect(pixel.filter(([command]) => command === 'init')).toHaveLength(1)

  // This dispatcher belongs to neither provider, and its event still has to reach each service
  // exactly once.
  new AnalyticsDispatcher().giftCardPurchase({ id: 'card' })
  await waitForReports()
  expect(commands().map(([, event]) => event)).toEqual(['purchase'])
  // The queue was emptied above, so its one entry came with the purchase.
  expect(window.facebookPixelCommands).toHaveLength(1)
})

test('a site can have a Facebook pixel without a Google tracker', async () => {
  const provider = new StoreFrontProvider({ webId: 'tarrow-finch' })
  const config = await provider.getConfig()
  // `getConfig` returns the provider's own `config` object, so this change is what `initAnalytics`
  // reads. The cast permits `null`, which the type excludes.
  config.analytics = { google_tracker_ids: null, facebook_pixel_ids: ['P-ALONE'] } as never
  provider.analytics.initAnalytics()
  await waitForReports()
  // The queue still holds an entry from the test before, so this looks for one command and doesn't
  // compare the whole queue.
  expect(window.facebookPixelCommands).toContainEqual(['init', 'P-ALONE'])
})

const ALL_BUTTONS =
  'cart customerProfile orderHistory events wineClub notifications giftCards'.split(' ')
/**
 * Of the six default buttons, this removes `events`. `wineClub` goes too, as there is no
 * `currentMerchant` without a web id, which leaves four.
 */
const pageWithoutWebId = { sideMenu: { buttons: { events: false } } }

// `buttons` replaces the list in the loaded configuration, and `undefined` keeps that list.
// `places` has the expected names in menu order.
test.each<
  [
    what: string,
    Provider: new (config: DeployerConfig) => WebProvider,
    page: DeployerConfig,
    buttons: SideButton[] | undefined,
    places: string[],
  ]
>([
  [
    'the buttons of the site’s configuration',
    StoreFrontProvider,
    { webId: 'tarrow-finch' },
    undefined,
    ALL_BUTTONS,
  ],
  [
    'a hidden button for the cart, even if the site shows none',
    StoreFrontProvider,
    { webId: 'tarrow-finch' },
    [{ name: 'events', show: true }, { name: 'cart' }, { name: 'giftCards', show: false }],
    ['events', 'cart (hidden)'],
  ],
  [
    'only the buttons for this kind of page, whatever the site shows',
    PortfolioProvider,
    { webId: 'tarrow-finch' },
    [{ name: 'events', show: true }, { name: 'cart' }],
    ['cart'],
  ],
  [
    'the default buttons that the page doesn’t hide, but none for clubs of an unknown store',
    StoreFrontProvider,
    pageWithoutWebId,
    undefined,
    ['cart', 'customerProfile', 'orderHistory', 'notifications'],
  ],
])('the side menu has %s', async (_, Provider, page, buttons, places) => {
  const provider = new Provider(page)
  const config = await provider.getConfig()
  if (buttons) config.sideMenu = { buttons }
  const found = provider.getSideMenuButtons()
  expect(found.map(({ name, show }) => (show ? name : `${name} (hidden)`))).toEqual(places)
  // Positions are numbered after filtering, so a dropped button leaves no gap: `events` and the
  // hidden cart get 0 and 1.
  expect(found.map(({ position }) => position)).toEqual(places.map((_, place) => place))
})
