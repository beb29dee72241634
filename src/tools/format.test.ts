/*
 * Checks which placeholders `format` fills: null counts as a value, and inserted text is neither
 * scanned again nor read as a replacement pattern.
 */
import { expect, test } from 'vitest'
import { format } from './format'

test.each([
  ['{1}{0}{1}', ['a', 'b'], 'bab'],
  ['{0} of {1}: {2}', [1, 2.5, null], '1 of 2.5: null'],
  ['{0}-{1} {01}', ['x'], 'x-{1} {01}'],
  ['{{0}} {name}', ['{1}', 'never'], '{{1}} {name}'],
  ['{0}', ['$&'], '$&'],
])('%s with %j', (text, values, result) => {
  expect(format(text, ...values)).toBe(result)
})
