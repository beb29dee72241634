import { expect, test } from 'vitest'
import { limitWithNumber } from './limit-with-number'

test.each([
  [['a', 'b', 'c', 'd', 'e'], 2, ['a', 'b', '(3)']],
  [['a', 'b', 'c'], -1, ['c', '(2)']],
  [['a', 'b'], 2, ['a', 'b']],
  [['a', 'b'], undefined, ['a', 'b']],
])('%j cut to %s is %j', (list, limit, shown) => {
  expect(limitWithNumber(list, limit)).toEqual(shown)
})
