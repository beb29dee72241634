/*
 * Checks which hash startRoute builds from a configured and a kept route, and which
 * percent-encoded texts readRoute accepts.
 */
import { expect, test } from 'vitest'
import { readRoute, startRoute } from './start-route'

/**
 * Both ids have the 24 characters that STORE_ID matches.
 */
const OURS = '64b0c7d1e2f3a4b5c6d7e801'
const OTHERS = '64b0c7d1e2f3a4b5c6d7e802'

test.each([
  ['nothing configured, nothing kept', undefined, undefined, '#/widget'],
  [
    'a configured route, as browsers write it',
    `#/widget/${OURS}/events?filter={"days":["12"]}`,
    undefined,
    `#/widget/${OURS}/events?filter={%22days%22:[%2212%22]}`,
  ],
  [
    'a link made for another store',
    `#/widget/${OURS}/search`,
    `#/widget/${OTHERS}/product/7`,
    `#/widget/${OURS}/product/7`,
  ],
  [
    'a route of no store, however long',
    '#/widget/map?query_params={"ids":["12"]}',
    `#/widget/${OTHERS}/product/7`,
    `#/widget/${OTHERS}/product/7`,
  ],
])('%s', (_, configured, kept, route) => {
  expect(startRoute(configured, kept)).toBe(route)
})

// The text #/widget/ has 9 characters and is refused, since more than 10 are needed; #/widget/12
// has 11. The incomplete %A makes decodeURIComponent throw, which also gives undefined.
test.each([
  ['%23%2Fwidget%2F12', '#/widget/12'],
  ['%23%2Fwidget%2F', undefined],
  ['https%3A%2F%2Felsewhere.example', undefined],
  ['%23%2Fwidget%2F12%E0%A4%A', undefined],
  [undefined, undefined],
])('an address that holds %s gives the route %s', (text, route) => {
  expect(readRoute(text)).toBe(route)
})
