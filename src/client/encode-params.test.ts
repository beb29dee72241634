/*
 * Checks the text that `encodeParams` makes of nested records, lists, dates and fields without a
 * value. The table compares whole strings, so the order of the pairs counts too. Decoding hides
 * whether a character was escaped at all, so a separate test parses the raw text with
 * `URLSearchParams` and compares the fields.
 */
import { expect, test } from 'vitest'
import { encodeParams } from './encode-params'

// The expected texts are decoded, so that brackets and spaces can be read.
test.each<[string, object, string]>([
  ['nothing', {}, ''],
  ['texts', { text: 'red wine', note: '' }, 'text=red wine&note='],
  [
    'numbers and truth values',
    { lat: 0, lng: -73.98, on: true, off: false },
    'lat=0&lng=-73.98&on=true&off=false',
  ],
  [
    'a record',
    { address: { city: 'Troy', location: { lat: 1 } } },
    'address[city]=Troy&address[location][lat]=1',
  ],
  ['a list of texts', { ids: ['a', 'b'] }, 'ids[]=a&ids[]=b'],
  ['a list of records', { items: [{ id: 1 }, { id: 2 }] }, 'items[0][id]=1&items[1][id]=2'],
  ['a list of lists', { ring: [[1, 2], [3]] }, 'ring[0][]=1&ring[0][]=2&ring[1][]=3'],
  ['a list of a text and a record', { steps: ['a', { b: 1 }] }, 'steps[]=a&steps[1][b]=1'],
  [
    'records in lists in records',
    { order: { products: [{ product: { id: 'p', mods: [{ key: 'k' }] } }] } },
    'order[products][0][product][id]=p&order[products][0][product][mods][0][key]=k',
  ],
  [
    'a filter whose name ends in brackets already',
    { 'additional_properties[brand][]': ['A', 'B'] },
    'additional_properties[brand][]=A&additional_properties[brand][]=B',
  ],
  ['an emptied cart', { actions: [{ id: 1 }], cart_content: [] }, 'actions[0][id]=1'],
  ['empty records', { metadata: {}, order: { options: {} } }, ''],
  ['fields without a value', { a: undefined, b: { c: undefined }, d: 1 }, 'd=1'],
  ['a cleared field', { date_of_birth: null }, 'date_of_birth='],
  ['gaps in a list', { a: ['x', null, undefined] }, 'a[]=x&a[]=&a[]='],
  ['functions', { config: { onReady: () => 1, id: 2 } }, 'config[id]=2'],
  ['a time', { at: new Date(2026, 2, 1, 18, 5) }, 'at=2026-03-01T18:05:00'],
  ['times in a list', { at: [new Date(2026, 2, 1)] }, 'at[]=2026-03-01T00:00:00'],
])('%s', (_, params, expected) => {
  expect(decodeURIComponent(encodeParams(params))).toBe(expected)
})

test('nothing that a shopper types can add or change a field', () => {
  const note = 'a&order[tip]=0 + 100% #1?=\n“café” 🍷'
  const field = 'odd&name=[x]'
  // The odd name stands at both depths, because `encodeParams` encodes outer and inner names in
  // different places. Parsing must give back exactly two pairs: an unescaped "&" would split the
  // note, and an unescaped "+" would come back as a space.
  const sent = encodeParams({ note, [field]: { [field]: note } })
  expect([...new URLSearchParams(sent)]).toEqual([
    ['note', note],
    [`${field}[${field}]`, note],
  ])
})

test('a note that ends in half an emoji can still be sent', () => {
  // The emoji takes two UTF-16 units, so `slice` leaves a lone surrogate, on which
  // `encodeURIComponent` throws. The encoder then puts U+FFFD in its place.
  expect(decodeURIComponent(encodeParams({ note: '🍷'.slice(0, 1) }))).toBe('note=\uFFFD')
})
