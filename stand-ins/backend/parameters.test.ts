/*
 * Checks how encoded form parameters become nested records and lists. The table compares whole
 * results, and the last test covers names that could reach the prototype shared by all objects.
 */
import { expect, test } from 'vitest'
import { decodeParameters } from './parameters'

// Keys become a list only if they count up from 0, so `stock[7]` and `stock[9]` stay a record. In
// `a=1&a[b]=2` the later record replaces the text.
test.each([
  ['a=1&b=true&c=', { a: '1', b: 'true', c: '' }],
  ['text=r%C3%B4ti+%26+grill%5B1%5D', { text: 'rôti & grill[1]' }],
  ['ids[]=x&ids[]=y', { ids: ['x', 'y'] }],
  ['additional_properties%5Bbrand%5D%5B%5D=A', { additional_properties: { brand: ['A'] } }],
  [
    'order[products][0][product][quantity]=2&order[products][1][product][quantity]=3&order[tip]=1.5',
    {
      order: {
        products: [{ product: { quantity: '2' } }, { product: { quantity: '3' } }],
        tip: '1.5',
      },
    },
  ],
  ['grid[0][]=1&grid[0][]=2&grid[1][]=3', { grid: [['1', '2'], ['3']] }],
  ['stock[7]=a&stock[9]=b', { stock: { 7: 'a', 9: 'b' } }],
  ['a=1&a[b]=2', { a: { b: '2' } }],
  ['[odd=1&odd]=2', { '[odd': '1', 'odd]': '2' }],
])('%s', (encoded, decoded) => {
  expect(decodeParameters(encoded)).toEqual(decoded)
})

test('a parameter called __proto__ does not change other objects', () => {
  const decoded = decodeParameters('__proto__[admin]=1&constructor[prototype][admin]=1')
  expect(Object.hasOwn(decoded, '__proto__')).toBe(true)
  // A new empty object would inherit `admin` if decoding had written to `Object.prototype`.
  expect(({} as Record<string, unknown>).admin).toBeUndefined()
})
