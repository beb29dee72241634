// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { readRouteJson } from '../tools/route-json'
import { type NavPathEntry, url_translation } from './store-site-url'

const { translate, translate_wine_clubs } = url_translation
const SITE = 'https://shop.example/wines'

/** Translates a URL into a route, and parses the JSON in the route's parameters. */
function readRoute(address: string) {
  // The empty string only satisfies the types, because a route is missing only when there is no
  // store, and here it is always M.
  const route = translate('M', SITE + address) ?? ''
  const [path, search = ''] = route.split('?')
  // Splits before decoding, so this works only while the route escapes "&" and "=" inside its
  // values, as in the search for "rum & cola".
  const fields = search.split('&').map(field => {
    const [name = '', text = ''] = field.split('=')
    return [name, readRouteJson(decodePercentEscapes(text))]
  })
  return { path, ...Object.fromEntries(fields) }
}

// Each row has a name, the part of the URL after `SITE` and the route after "/widget/M". Together
// they fix the precedence: a product wins over a container, an option counts only with a product,
// and broken or empty parameters don't stop the product from opening.
test.each([
  ['nothing known', '', '/containers'],
  ['a title or an option alone', '?title=Reds&option-id=4', '/containers'],
  ['a product', '?product-id=12', '/product/12'],
  ['a product in one size', '?option-id=4&product-id=12', '/product/12?option_id=4'],
  ['a product behind the hash', '#!product-id=12', '/product/12'],
  ['a product and also a container', '?container-id=7&product-id=12', '/product/12'],
  ['a product and a property without a value', '?brand&product-id=12', '/product/12'],
  [
    'a product and a query that isn’t valid JSON',
    '?products-query=%7Bred&product-id=12',
    '/product/12',
  ],
])('a URL with %s opens the matching page', (_, address, route) => {
  expect(translate('M', SITE + address)).toBe(`/widget/M${route}`)
})

test('without a store there is no route', () => {
  expect(translate('', SITE)).toBeUndefined()
  expect(translate(undefined, SITE)).toBeUndefined()
})

test('a link can open a list that the store has arranged', () => {
  // In a title, "_-" and "+" become spaces, while a single "_" or "-" stays. The id keeps its plus
  // sign, because it must match the list's id exactly.
  expect(readRoute('?container-id=a+b&title=Old_-World+reds_2-3')).toEqual({
    path: '/widget/M/containers',
    nav_path: [{ title: 'Old World reds_2-3', id: 'a+b' }],
  })
})

test('each filter becomes a breadcrumb', () => {
  const brands = 'additional_properties[brand][]'
  const countries = 'additional_properties[country][]'
  // The breadcrumbs follow the kind of filter and not the URL: the category, then both brands,
  // then the country, though IT stands between the brands. Each query holds all filters up to its
  // own, so the one for IT has everything. `Brand` is ignored because names are case-sensitive,
  // and the space after Bar survives.
  expect(readRoute('?category=Red+Wine&brand=Foo&country=IT&brand=Bar%20&Brand=no#top')).toEqual({
    path: '/widget/M/search',
    query_params: { views: ['Red Wine'], [brands]: ['Foo', 'Bar '], [countries]: ['IT'] },
    nav_path: [
      { title: 'Red Wine', query: { views: ['Red Wine'] }, id: 'Red Wine' },
      {
        title: 'Foo',
        query: { views: ['Red Wine'], [brands]: ['Foo'] },
        id: 'Foo',
        filter: true,
      },
      {
        title: 'Bar ',
        query: { views: ['Red Wine'], [brands]: ['Foo', 'Bar '] },
        id: 'Bar ',
        filter: true,
      },
      {
        title: 'IT',
        query: { views: ['Red Wine'], [brands]: ['Foo', 'Bar '], [countries]: ['IT'] },
        id: 'IT',
        filter: true,
      },
    ],
  })
})

test('a search for a narrow category leaves out the wider category', () => {
  const found = readRoute(
    '?category=Wine&basic-category=Rose&tags=a&tags=b&pm-query=dry&title=Mine',
  )
  // The narrow category removes `views` from the search, and only the first of the two tags
  // counts.
  expect(found.query_params).toEqual({ basic_category: ['Rose'], tags: ['a'], text: 'dry' })
  const path: NavPathEntry[] = found.nav_path
  // With a title in the link, each breadcrumb carries that title, and its query holds just its own
  // filter instead of adding up the earlier ones. The wide category still gets a breadcrumb,
  // although the search leaves it out.
  expect(path.map(({ title, id, query }) => [title, id, query])).toEqual([
    ['Mine', 'Wine', { views: ['Wine'] }],
    ['Mine', 'Rose', { basic_category: ['Rose'] }],
    ['Mine', 'a', { tags: ['a'] }],
    ['Mine', 'dry', { text: 'dry' }],
  ])
})

test('a link can have several categories', () => {
  // A plain comma separates categories, so this gives two. The split has to come before the
  // decoding, or the escaped comma in the next case would also cut its name in two.
  const { query_params } = readRoute('?category=Red+Wine,beer&text-search=rum+%26%20cola')
  expect(query_params).toEqual({ views: ['Red Wine', 'beer'], text: 'rum & cola' })
  // An escaped comma belongs to the name.
  expect(readRoute('?category=Beer%2C%20cider').query_params.views).toEqual(['Beer, cider'])
})

test('a shared link keeps the sorting and the page of a list', () => {
  const found = readRoute('?category=wine&products-order=price+desc&products-skip=18')
  // The skip stays text, "18" and not 18.
  expect(found.query_params).toEqual({ views: ['wine'], order: 'price desc', skip: '18' })
  // The order and the skip apply to the list as a whole, so a breadcrumb doesn't repeat them.
  expect(found.nav_path.map(({ query }: NavPathEntry) => query)).toEqual([{ views: ['wine'] }])
})

test('the URL’s hash doesn’t belong to the last filter', () => {
  // Without the cut at "#", the brand would be "Foo#/about". A hash that starts with "#!" is
  // different, since parameters are read from it.
  expect(readRoute('?brand=Foo#/about').query_params).toEqual({
    'additional_properties[brand][]': ['Foo'],
  })
})

// The first form escapes the percent sign as "%25". The second leaves it bare before "%20", where
// `decodeURIComponent` would throw, so the decoder has to let a stray "%" through.
test.each([
  ['encoded', encodeURIComponent('{"text":"100% agave"}')],
  ['written by hand', '{%22text%22:%22100%%20agave%22}'],
])('a ready-made query, %s, keeps its percent sign', (_, text) => {
  // The ready-made query replaces the other filters: Gin appears neither in the search nor in the
  // breadcrumbs, which shrink to a single one with a fixed title and id.
  expect(readRoute(`?category=Gin&products-query=${text}`)).toEqual({
    path: '/widget/M/search',
    query_params: { text: '100% agave' },
    nav_path: [
      {
        title: 'Filtered Results',
        query: { text: '100% agave' },
        id: 'product-query',
        filter: true,
      },
    ],
  })
})

test('a link without a wine club’s id opens the list of clubs', () => {
  // The parameter is spelled `club-id` in the site's URL but `club_id` in the route.
  expect(translate_wine_clubs('M', `${SITE}?club-id=9`)).toBe('/widget/M/wine_club?club_id=9')
  expect(translate_wine_clubs('M', SITE)).toBe('/widget/M/wine_clubs')
})
