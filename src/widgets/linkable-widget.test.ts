// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { getQueryStringParam } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { translate } from '../bridge/store-site-url'
import { readRouteJson } from '../tools/route-json'
import { BaseWidget } from './base-widget'
import { StoreFrontWidget } from './store-front-widget'
import { WineClubWidget } from './wine-club-widget'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

// On a busy machine, the frame would load a URL after the test's page has closed.
const loadInFrame = vi.spyOn(BaseWidget.prototype, 'updateUrl').mockImplementation(() => {})

/**
 * Reports that the widget's frame shows a product. With `wasRequested`, the merchant's page has opened the
 * product there. Otherwise the shopper has tapped it.
 */
function reportFromFrame(product_id: string, wasRequested = false) {
  const hash = `#/widget/${STORE}/product/${product_id}`
  const replacedHash = wasRequested ? hash : undefined
  const locationObj = { hash } as Location
  const report = { locationObj, stateName: 'widget.product', state: { product_id }, replacedHash }
  return call('StoreFront_widgetLocationChanged', report, true)
}

test('when the shop’s page loads again, the shopper gets back to the last product', async () => {
  history.pushState(null, '', '/?product-id=rioja')
  document.body.innerHTML = '<div id="shop"></div>'
  new StoreFrontWidget('shop', { merchant_id: STORE })
  // The page's URL has asked for this product, so the report counts as requested. The next one is
  // a tap by the shopper.
  await reportFromFrame('rioja', true)
  await reportFromFrame('port')
  const { href } = location
  // When a script moves the frame in the merchant's page, the frame loads again, and shows its first product.
  await reportFromFrame('rioja', true)
  expect(location.href).toBe(href)
  expect(loadInFrame.mock.lastCall?.[0]).toMatch(/port$/)
})

// The rows take different ways through `registerLocationChangeCallbacks`: a route in the hash
// leaves the work to the base class, while otherwise the widget writes its own URL parameters.
test.each([
  ['query', '/'],
  ['hash', `/#StoreFrontLocationHash=${encodeURIComponent(`#/widget/${STORE}/search`)}`],
])(
  'after two quick steps back, no history entry is lost (with the shop’s route in the URL’s %s)',
  async (_, address) => {
    history.pushState(null, '', address)
    document.body.innerHTML = '<div id="shop"></div>'
    new StoreFrontWidget('shop', { merchant_id: STORE })
    for (const product of ['rioja', 'port', 'sherry']) await reportFromFrame(product)
    const entries = history.length
    // The listener can be added after the step has begun, because the browser moves through its
    // history asynchronously. The timeout resolves in a later task, when the other listeners of
    // this event have run too.
    const go = (way: 'back' | 'forward') => {
      history[way]()
      return new Promise(done =>
        addEventListener('popstate', () => setTimeout(done), { once: true }),
      )
    }
    await go('back')
    await go('back')
    // On a slow phone, the frame reports the products of both steps only after the second step.
    await reportFromFrame('port', true)
    // These late reports must leave the history alone. If the one about the port added an entry
    // here, it would drop the entries ahead, and the way forward to the sherry would be lost.
    await reportFromFrame('rioja', true)
    expect(location.href).toContain('rioja')
    expect(history.length).toBe(entries)

    await reportFromFrame('sherry')
    expect(location.href).toContain('sherry')
    // Two steps back left two entries ahead, the port and the old sherry. A new screen drops both
    // and adds one, so the count falls by one. Replacing the current entry would leave it at
    // `entries`.
    expect(history.length).toBe(entries - 1)

    // After a quick step back and forward, the frame may still show the same product, and report nothing.
    await go('back')
    await go('forward')
    // The step back asked for this same product, but this report has no `replacedHash`. It is a
    // tap, and must not pass for the late answer to that step.
    await reportFromFrame('rioja')
    expect(location.href).toContain('rioja')
  },
)

test('a shop that a single-page app shows again removes the listener of the earlier one', () => {
  history.pushState(null, '', '/')
  // The spies still call the real functions. Each returned function filters the calls only when it
  // runs, so it also sees those made after this line.
  const [added, removed] = (['addEventListener', 'removeEventListener'] as const).map(name => {
    const { calls } = vi.spyOn(globalThis, name).mock
    return () => calls.filter(([type]) => type === 'popstate').map(([, listener]) => listener)
  })
  for (let visit = 0; visit < 3; visit++) {
    document.body.innerHTML = '<div id="shop"></div>'
    new StoreFrontWidget('shop', { merchant_id: STORE })
  }
  // Without the removal, every visit would leave one more listener, which would still run for a
  // shop that is no longer on the page.
  expect(added!().filter(listener => !removed!().includes(listener))).toHaveLength(1)
})

// Each row is spread into arguments, so the three states are an object, an array and a plain text.
// The double brackets keep the array in one piece.
test.each([[{ page: 'shop' }], [['shop', 2]], ['shop']])(
  'the state that a site’s router keeps in a history entry stays: %j',
  async siteState => {
    history.pushState(siteState, '', '/?product-id=rioja')
    document.body.innerHTML = '<div id="shop"></div>'
    new StoreFrontWidget('shop', { merchant_id: STORE })
    // The wrapper lets one matcher take the text too, because `toMatchObject` needs an object. It
    // also allows an object state to have more properties than the site gave it.
    expect({ state: history.state }).toMatchObject({ state: siteState })
    await reportFromFrame('port')
    history.back()
    await vi.waitFor(() => expect(loadInFrame.mock.lastCall?.[0]).toMatch(/rioja$/))
  },
)

test('with a shop and clubs on one page, a step back from a club leaves the shop at its product', async () => {
  history.pushState(null, '', '/')
  document.body.innerHTML = '<div id="clubs"></div><div id="shop"></div>'
  new WineClubWidget('clubs', { merchant_id: STORE })
  // The shop must not start with the clubs' route.
  const shop = new StoreFrontWidget('shop', { merchant_id: STORE })
  expect(shop.widget_url_hash).not.toMatch('wine_clubs')
  const showClub = (id: string) => {
    const hash = `#/widget/${STORE}/club/${id}`
    const report = { locationObj: { hash } as Location, stateName: 'widget.club', state: {} }
    return call('WineClub_widgetLocationChanged', { ...report, state: { club_id: id } }, true)
  }
  await showClub('harvest')
  await reportFromFrame('rioja')
  await showClub('cellar')
  // This leads from the entry with "cellar" and "rioja" to the one with "harvest" and "rioja". The
  // shop's saved route equals the one it already shows, so its `goTo` returns without loading
  // anything.
  history.back()
  await vi.waitFor(() => expect(loadInFrame.mock.lastCall?.[0]).toMatch(/harvest$/))
  expect(location.search).toBe('?club-id=harvest&product-id=rioja')
})

test('the page’s URL leads back to the same search', async () => {
  history.pushState(null, '', '/?utm=may')
  document.body.innerHTML = '<div id="shop"></div>'
  new StoreFrontWidget('shop', { merchant_id: STORE })
  const reportSearch = async (query: object) => {
    const report = {
      locationObj: { hash: `#/widget/${STORE}/search?${Math.random()}` } as Location,
      stateName: 'widget.search',
      state: { query_params: JSON.stringify(query) },
    }
    await call('StoreFront_widgetLocationChanged', report, true)
  }
  await reportSearch({
    views: ['wine'],
    'additional_properties[country][]': ['Italy'],
    additional_properties: { varietal: ['Barbera', 'Nebbiolo'] },
    order: 'price ASC',
  })
  // The flat key of the country and the nested object of the varietals both become plain names. A
  // list repeats its name for each value, and the site's own `utm` stays in front.
  expect(location.search).toBe(
    '?utm=may&category=wine&country=Italy&varietal=Barbera&varietal=Nebbiolo&products-order=price+ASC',
  )

  // Each query must come back as it was reported: "&" and "%" have a meaning in URLs, and the flat
  // key of the vintage must not turn into a nested object. All of them use one page, so parameters
  // of the search before must not linger.
  for (const query of [
    { text: 'Ben & 100%', tags: ['dry', 'old vines'] },
    { views: ['wine'], basic_category: ['red'] },
    { 'additional_properties[vintage][]': ['2019'] },
    // An empty search must lead to all products, and not to the shop's home screen.
    {},
  ]) {
    await reportSearch(query)
    // The way back starts from the URL alone, without the history entry's state, as it does for a
    // shopper who opens a link.
    const route = translate(STORE, location.href)
    expect(readRouteJson(getQueryStringParam('query_params', route)!)).toEqual(query)
  }
})
