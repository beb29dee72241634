// @vitest-environment jsdom
import { expect, test } from 'vitest'
import {
  addQueryStringParam,
  getQueryString,
  getQueryStringParam,
  getSearchParams,
  getUrlParams,
  getUrlParamsArray,
  hasQueryStringParam,
  removeQueryStringParam,
  setSearchParams,
} from './page-address'

// The query string includes the hash, and is `?` when there is no query. An empty value gives an
// empty string, while a missing parameter gives undefined: `id` isn't found in `product-id=9`.
test('a parameter’s value ends at the next delimiter', () => {
  const address = 'https://shop.example/?product-id=12&size=3#top'
  expect(getQueryString(address)).toBe('?product-id=12&size=3#top')
  expect(getQueryString('https://shop.example/')).toBe('?')
  expect(getQueryStringParam('product-id', address)).toBe('12')
  expect(getQueryStringParam('size', address)).toBe('3')
  expect(getQueryStringParam('id', '#/widget/5?product-id=9')).toBeUndefined()
  expect(getQueryStringParam('size', '#/w?size=&a=1')).toBe('')
})

// A new parameter is joined with `&` even if the hash has no `?`, and an undefined value adds only
// the name. The value `$&` must arrive literally, although `String.replace` would read it as the
// matched text.
test.each([
  ['#/widget/5', 'product-id', 12, '#/widget/5&product-id=12'],
  ['#/w?product-id=3&x=1', 'product-id', 12, '#/w?product-id=12&x=1'],
  ['#/w&&x=1', 'x', '$&', '#/w&x=$&'],
  ['#/w', 'show-map', undefined, '#/w&show-map'],
  ['', 'a', 1, '#&a=1'],
])('in the hash %s the parameter %s is set to %s: %s', (hash, key, value, expected) => {
  location.hash = hash
  addQueryStringParam(key, value)
  expect(location.hash).toBe(expected)
})

// When the only parameter goes, `#!` stays, because browsers scroll to the top for an empty hash.
test.each([
  ['#/w&product-id=12&x=1', '#/w&x=1'],
  ['#/w?product-id', '#/w'],
  ['#product-id=12', '#!'],
  ['#/w', '#/w'],
])('without its product id the hash %s is %s', (hash, expected) => {
  location.hash = hash
  removeQueryStringParam('product-id')
  expect(location.hash).toBe(expected)
})

test('a parameter isn’t confused with one that has a longer name', () => {
  location.hash = '#/w&show-maps'
  expect(hasQueryStringParam('show-map')).toBe(false)
  for (const hash of ['#/w&show-map', '#/w&show-map=1', '#!show-map&a']) {
    location.hash = hash
    expect(hasQueryStringParam('show-map')).toBe(true)
  }
})

test('a parameter can have several values', () => {
  location.hash = '#/w?a=1&a=2&x=a=b&flag'
  // A value ends at a second `=`, so `x=a=b` gives `a`. A name without `=` counts as undefined.
  expect(getUrlParamsArray()).toEqual({ a: ['1', '2'], x: ['a'], flag: [undefined] })
  expect(getUrlParams()).toEqual({ a: '2', x: 'a', flag: undefined })
  expect(getUrlParamsArray('#/widget/5')).toEqual({ '#/widget/5': [undefined] })
})

test('a new query replaces the old one', () => {
  history.replaceState(null, '', '/shop?pellmora-staging&a=1#top')
  const params = getSearchParams()
  params.set('a', '2 3')
  setSearchParams(params.toString(), { page: 2 })
  // The switch stays bare, without the `=` that `URLSearchParams` writes after a name with no
  // value. The hash is dropped.
  expect(location.href).toBe(`${location.origin}/shop?pellmora-staging&a=2+3`)
  expect(history.state).toEqual({ page: 2 })
  // A relative URL would now resolve against this other origin, and `history.replaceState` throws
  // for one.
  document.head.innerHTML = '<base href="https://elsewhere.example/">'
  setSearchParams('')
  expect(location.href).toBe(`${location.origin}/shop`)
})
