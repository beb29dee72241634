import { expect, test } from 'vitest'
import { limitWithNumber } from './limit-with-number'

test('what a list leaves out is counted', () => {
  expect(limitWithNumber(['a', 'b', 'c', 'd', 'e'], 2)).toEqual(['a', 'b', '(3)'])
  expect(limitWithNumber(['a', 'b'], 2)).toEqual(['a', 'b'])
  expect(limitWithNumber(['a', 'b', 'c'], -1)).toEqual(['c', '(2)'])
  expect(limitWithNumber(['a', 'b'])).toEqual(['a', 'b'])
})
