/*
 * Checks which route `UntrustedRoutes` makes of an escaped link, with and without a store chosen
 * beforehand.
 */
import { expect, test } from 'vitest'
import { UntrustedRoutes } from './untrusted-routes'

const OURS = '64b0c7d1e2f3a4b5c6d7e801'
const SISTERS = '64b0c7d1e2f3a4b5c6d7e802'
const OTHERS = '64b0c7d1e2f3a4b5c6d7e803'

test.each([
  ['made for another store', `#/widget/${OTHERS}/product/7`, `#/widget/${OURS}/product/7`],
  ['that hides its store', `#/w%69dget/%36${OTHERS.slice(1)}/cart`, `#/w%69dget/${OURS}/cart`],
  ['that browsers correct', `#/wid\nget/${OTHERS}/cart`, `#/widget/${OURS}/cart`],
  ['to a store that the widget has shown', `#/widget/${SISTERS}/cart`, `#/widget/${SISTERS}/cart`],
  ['of no store', '#/widget/map?ids=["12"]', '#/widget/map?ids=[%2212%22]'],
  ['without a screen', '#/widget/', undefined],
  ['to another site', 'https://elsewhere.example', undefined],
])('a link %s', (_, link, route) => {
  const routes = new UntrustedRoutes()
  // `noteSent` must come first: it starts the list of stores anew, and `noteSeen` adds nothing to
  // an empty list. Links to `OTHERS` are then moved to `OURS`, the first entry.
  routes.noteSent(`#/widget/${OURS}/events`)
  routes.noteSeen(`#/widget/${SISTERS}/event/7`)
  expect(routes.read(encodeURIComponent(link))).toBe(route)
})

test('a widget without a store shows the store of its link', () => {
  const routes = new UntrustedRoutes()
  expect(routes.read(`%23%2Fwidget%2F${OTHERS}`)).toBe(`#/widget/${OTHERS}`)
  // The last escape is incomplete, so `decodeURIComponent` throws and `read` returns undefined.
  expect(routes.read('%23%2Fwidget%2F12%E0%A4%A')).toBeUndefined()
})
