/*
 * Checks the texts that shoppers and the backend get for an amount, above all where binary
 * fractions would round wrongly.
 */
import { expect, test } from 'vitest'
import { formatMoney, priceInt, toBackendAmount } from './money'

// 1.005 * 100 is 100.49999999999999, which becomes 100.5 at 15 digits, and then 101 cents.
test.each([
  [1234.5, '$1,234.50'],
  [1234567, '$1,234,567.00'],
  [1.005, '$1.01'],
  [0.615 * 3, '$1.85'],
  [0.1 + 0.2, '$0.30'],
  [-1.005, '-$1.01'],
  [-0.001, '$0.00'],
  ['12.5', '$12.50'],
  [0, '$0.00'],
  [null, ''],
  ['', ''],
  ['free', ''],
])('%s shows as %s', (amount, text) => {
  expect(formatMoney(amount)).toBe(text)
})

test('a price can be written without the dollar sign', () => {
  expect([priceInt(1234.5), priceInt(null)]).toEqual(['1,234.50', ''])
})

test('an amount for the backend has two decimals and no dollar sign', () => {
  expect(toBackendAmount(4.5)).toBe('4.50')
})
