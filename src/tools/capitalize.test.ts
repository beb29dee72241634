import { expect, test } from 'vitest'
import { capitalize, titleCase } from './capitalize'

test('a key becomes a caption', () => {
  expect(capitalize('wINE')).toBe('Wine')
  expect(capitalize('sku_code')).toBe('Sku_code')
  expect(capitalize('sku_code', true)).toBe('SKU Code')
  expect(capitalize('')).toBe('')
})

test('a title has every word capitalized', () => {
  expect(titleCase('order pick_up')).toBe('Order Pick_up')
})
