// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { translate } from '../../bridge/store-site-url'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'
import { readRouteJson } from '../../tools/route-json'
import { productListLink, shopLink } from './shop-link'

/** The screen and the search that the shop's page shows after a link. */
function screenAfter(link: string) {
  // The host only serves to make relative links complete. The result is the route inside the store
  // `M`.
  const route = translate('M', new URL(link, 'https://wine.example/page').href) ?? ''
  const [place, search = ''] = route.slice('/widget/M'.length).split('?')
  // Looks at the first parameter of the route alone, up to any second "=".
  const [, text = ''] = search.split('&')[0]!.split('=')
  return [place, readRouteJson(decodePercentEscapes(text))]
}

// A comma inside a list's entry must not split it: 'beer, cider' stays one view, while the plain
// string 'wine,beer' becomes two. The text with "50%25" has to arrive unchanged, and not decoded
// to "50%".
test.each([
  ['/shop', { 'product-id': 'vellorotta-barolo' }, ['/product/vellorotta-barolo', undefined]],
  [
    '/?page=shop',
    { category: ['wine', 'beer, cider'] },
    ['/search', { views: ['wine', 'beer, cider'] }],
  ],
  ['/shop', { category: 'wine,beer' }, ['/search', { views: ['wine', 'beer'] }]],
  [
    '/#/shop',
    { 'text-search': 'rum & cola #1 + 50%25?' },
    ['/search', { text: 'rum & cola #1 + 50%25?' }],
  ],
  [
    '/shop',
    { 'products-query': { tags: ['under $20'], text: 'a "b" & c' }, title: 'Q&A' },
    ['/search', { tags: ['under $20'], text: 'a "b" & c' }],
  ],
  ['/shop', { 'basic-category': 'red' }, ['/search', { basic_category: ['red'] }]],
  [
    '/shop',
    { 'container-id': 'reds', title: undefined },
    ['/containers', [{ title: 'reds', id: 'reds' }]],
  ],
])('with the shop at %s, a link to %o shows just that', (shop, place, expected) => {
  expect(screenAfter(shopLink(shop, place))).toEqual(expected)
})

test('a link to a list of products has the shop’s route in its hash', () => {
  const query_params = { tags: ['100%'] }
  const [start, route = ''] = productListLink('/shop', 'M', { query_params, title: 'Best' }).split(
    '#StoreFrontLocationHash=',
  )
  expect(start).toBe('/shop')
  const [, query = '', path = ''] = decodeURIComponent(route).split(/\?query_params=|&nav_path=/)
  // The values are escaped twice: "100%" is `100%25` in the route and `100%2525` in the link.
  // Splitting between the two decodings keeps characters inside the values from being taken for
  // separators.
  expect(JSON.parse(decodeURIComponent(query))).toEqual(query_params)
  expect(JSON.parse(decodeURIComponent(path))).toEqual([{ title: 'Best', id: 'Best', query: {} }])
})
