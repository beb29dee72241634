import { expect, test } from 'vitest'
import { isBlank, isPresent } from './is-blank'
import { isObjectBlank } from './is-object-blank'

test.each([
  // value, blank at its first level, blank at every level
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
])('%j is blank: %s, and with all its levels: %s', (value, atFirstLevel, atAllLevels) => {
  expect(isBlank(value)).toBe(atFirstLevel)
  expect(isPresent(value)).toBe(!atFirstLevel)
  expect(isObjectBlank(value)).toBe(atAllLevels)
})
