/*
 * Checks that `readRouteJson` decodes the texts within JSON, and JSON that is encoded as a whole,
 * without failing at a bare percent sign.
 */
import { expect, test } from 'vitest'
import { readRouteJson } from './route-json'

// "%ab" has two hex digits, but this byte can't begin a UTF-8 character, so it stays as text while
// "%20" is decoded.
test.each([
  [
    'texts that are still encoded as in a page’s address',
    '{"views":["Red%20Wine"]}',
    { views: ['Red Wine'] },
  ],
  ['a bare percent sign', '{"text":"100% agave"}', { text: '100% agave' }],
  [
    'a percent sign that looks like the start of an escape',
    '{"text":"12%abv%20dry"}',
    { text: '12%abv dry' },
  ],
  [
    'a bare percent sign beside an escape',
    '{"text":"100% agave","views":["Caf%C3%A9"]}',
    { text: '100% agave', views: ['Café'] },
  ],
  ['an escaped quotation mark', '{"text":"%22Old%22 Tom"}', { text: '"Old" Tom' }],
  ['JSON that is still encoded as a whole', '%7B%22text%22%3A%22gin%22%7D', { text: 'gin' }],
  ['no JSON', 'gin', undefined],
])('a route may hold %s', (_, text, value) => {
  expect(readRouteJson(text)).toEqual(value)
})
