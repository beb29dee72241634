/*
 * Compares the whole returned list for each row, so the count entry must also come last.
 */
import { expect, test } from 'vitest'
import { limitWithNumber } from './limit-with-number'

test.each([
  ['the number of entries that are left out', ['a', 'b', 'c', 'd', 'e'], 2, ['a', 'b', '(3)']],
  ['the end of the list if the limit is negative', ['a', 'b', 'c'], -1, ['c', '(2)']],
  ['all entries if they are few enough', ['a', 'b'], 2, ['a', 'b']],
  ['all entries if the limit is undefined', ['a', 'b'], undefined, ['a', 'b']],
])('a limited list shows %s', (_, list, limit, shown) => {
  // For -1, `slice(-1)` keeps 'c', and 3 - 1 = 2 gives '(2)'.
  expect(limitWithNumber(list, limit)).toEqual(shown)
})
