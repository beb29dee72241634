/*
 * Ids are compared as texts, so '012' isn't '12', and a missing id equals nothing.
 */
import { expect, test } from 'vitest'
import { sameId } from './same-id'

test('a text and a number can be the same id', () => {
  expect(sameId('12', 12)).toBe(true)
  expect(sameId('12', '012')).toBe(false)
  expect(sameId(undefined, undefined)).toBe(false)
  expect(sameId(null, 'null')).toBe(false)
})
