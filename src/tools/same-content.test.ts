/*
 * Checks `sameContent` and `deepCopy` against each other, and then pairs that differ only
 * slightly.
 */
import { expect, test } from 'vitest'
import { deepCopy, sameContent } from './same-content'

const onBuy = () => {}
const wine = { name: 'Rioja', sizes: [{ ml: 750, price: undefined }], onBuy, since: new Date(0) }

test('a copy equals its original until the original changes', () => {
  const copy = deepCopy(wine)
  expect(sameContent(wine, copy)).toBe(true)
  // A copy that shared the inner list would change too, and still be equal.
  wine.sizes[0]!.ml = 375
  expect(sameContent(wine, copy)).toBe(false)
})

test.each([
  [{ a: undefined }, { b: undefined }],
  [[], {}],
  [[1, 2], [1]],
  [new Date(0), new Date(1)],
  [{ a: null }, { a: undefined }],
  ['1', 1],
])('%o differs from %o', (a, b) => {
  // The names come from the first value only, so both orders are tried.
  expect(sameContent(a, b)).toBe(false)
  expect(sameContent(b, a)).toBe(false)
})
