import { expect, test } from 'vitest'
import { capitalize, titleCase } from './capitalize'

test('a key becomes a caption', () => {
  expect(capitalize('wINE')).toBe('Wine')
  expect(capitalize('sku_code')).toBe('Sku_code')
  expect(capitalize('sku_code', true)).toBe('SKU Code')
  expect(capitalize('')).toBe('')
  expect(capitalize(undefined)).toBeUndefined()
})

test('a title has every word capitalized, and may be a vintage', () => {
  expect(titleCase('order pick_up')).toBe('Order Pick_up')
  expect(titleCase(1999)).toBe('1999')
  expect(titleCase(null)).toBeUndefined()
})
