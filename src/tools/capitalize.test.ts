/*
 * Checks the captions of `capitalize` and the titles of `titleCase`.
 */
import { expect, test } from 'vitest'
import { capitalize, titleCase } from './capitalize'

test('a key becomes a caption', () => {
  expect(capitalize('wINE')).toBe('Wine')
  expect(capitalize('sku_code')).toBe('Sku_code')
  expect(capitalize('sku_code', true)).toBe('SKU Code')
  expect(capitalize('')).toBe('')
})

// "BARBERA" changes because its whole text is in capitals, while "VSOP" stays because "McDonald"
// has small letters. Underscores don't separate words here.
test.each([
  ['order pick_up', 'Order Pick_up'],
  ["BARBERA D'ALBA", "Barbera d'Alba"],
  ["D'ARENBERG", "D'Arenberg"],
  ["o'neill's red ale", "O'Neill's Red Ale"],
  ["Château d'Yquem", "Château d'Yquem"],
  ['McDonald VSOP', 'McDonald VSOP'],
  ["winemaker's choice", "Winemaker's Choice"],
])('%s becomes the title %s', (text, title) => {
  expect(titleCase(text)).toBe(title)
})
