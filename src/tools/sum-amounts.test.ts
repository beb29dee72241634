/*
 * Compares exactly: `toBe` allows no rounding error and tells -0 from 0.
 */
import { expect, test } from 'vitest'
import { sumAmounts } from './sum-amounts'

test.each([
  [[0.1, 0.2], 0.3],
  [[0.1, 0.2, -0.3], 0],
  [['18.99', null, undefined, 6.01], 25],
  [[0.005, 0], 0.005],
])('%j add up to %d', (amounts, sum) => {
  expect(sumAmounts(amounts)).toBe(sum)
})
