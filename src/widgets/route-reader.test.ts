/*
 * Checks how `RouteReader` turns a link's text into a route: a foreign store gives way to the
 * page's own, and text that is no route gives `undefined`.
 */
import { expect, test } from 'vitest'
import { RouteReader } from './route-reader'

/**
 * These ids have 24 characters, because `findStoreId` ignores ids of any other length.
 */
const OUR_STORE = '64b0c7d1e2f3a4b5c6d7e801'
const ALLOWED_STORE = '64b0c7d1e2f3a4b5c6d7e802'
const OTHER_STORE = '64b0c7d1e2f3a4b5c6d7e803'

test.each([
  [
    'to a store of another site',
    `#/widget/${OTHER_STORE}/product/7`,
    `#/widget/${OUR_STORE}/product/7`,
  ],
  [
    'with an escaped store id',
    `#/w%69dget/%36${OTHER_STORE.slice(1)}/cart`,
    `#/w%69dget/${OUR_STORE}/cart`,
  ],
  [
    'with a line break, which browsers remove',
    `#/wid\nget/${OTHER_STORE}/cart`,
    `#/widget/${OUR_STORE}/cart`,
  ],
  [
    'to another store that the widget may show',
    `#/widget/${ALLOWED_STORE}/cart`,
    `#/widget/${ALLOWED_STORE}/cart`,
  ],
  ['without a store', '#/widget/map?ids=["12"]', '#/widget/map?ids=[%2212%22]'],
  ['without a screen', '#/widget/', undefined],
  ['to another site', 'https://elsewhere.example', undefined],
])('the widget’s route for a link %s', (_, link, route) => {
  const routes = new RouteReader()
  routes.allowOnlyStoreOf(`#/widget/${OUR_STORE}/events`)
  // Has to follow `allowOnlyStoreOf`: while no store is allowed yet, `allowStoreOf` adds nothing.
  routes.allowStoreOf(`#/widget/${ALLOWED_STORE}/event/7`)
  // `read` decodes once, so escapes within `link`, like `%69`, are still there afterwards.
  expect(routes.read(encodeURIComponent(link))).toBe(route)
})

test('a widget without a store shows the store of its link', () => {
  const routes = new RouteReader()
  expect(routes.read(`%23%2Fwidget%2F${OTHER_STORE}`)).toBe(`#/widget/${OTHER_STORE}`)
  // The escape sequence at the end is incomplete, so `decodeURIComponent` throws, and `read`
  // catches that.
  expect(routes.read('%23%2Fwidget%2F12%E0%A4%A')).toBeUndefined()
})
