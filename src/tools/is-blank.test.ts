/*
 * Compares `isBlank`, its opposite `isPresent`, and `isObjectBlank` on the same values.
 */
import { expect, test } from 'vitest'
import { isBlank, isPresent } from './is-blank'
import { isObjectBlank } from './is-object-blank'

// The two differ for nested values: `[[]]` has length 1, so it isn't blank, but it has no leaves.
// In the last row `isBlank` trusts the numeric `length` of 0, while `isObjectBlank` finds the leaf
// 'x'.
test.each([
  // Each row: a value, the result of `isBlank`, and the result of `isObjectBlank`.
  [undefined, true, true],
  [null, true, true],
  ['', true, true],
  [' ', false, false],
  [0, true, true],
  [12, true, true],
  [true, true, true],
  [() => 1, false, false],
  [[], true, true],
  [[null], false, true],
  [[[]], false, true],
  [{}, true, true],
  [{ a: null, b: '', c: 0 }, true, true],
  [{ a: 'x' }, false, false],
  [{ a: null, b: [] }, false, true],
  [{ a: { b: [0, 'x'] } }, false, false],
  [{ length: 0, name: 'x' }, true, false],
])('%j: `isBlank` is %s, `isObjectBlank` is %s', (value, blank, objectBlank) => {
  expect(isBlank(value)).toBe(blank)
  expect(isPresent(value)).toBe(!blank)
  expect(isObjectBlank(value)).toBe(objectBlank)
})
