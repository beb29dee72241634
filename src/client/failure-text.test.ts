/*
 * Checks which text `failureText` picks for the shopper, from a refusal's list of errors down to
 * the default for failures without a usable text.
 */
import { expect, test } from 'vitest'
import { failureText } from './failure-text'

test.each<[unknown, string]>([
  [{ result: 8, description: 'Refused.', errors: ['Sold out.', 'Closed.'] }, 'Sold out. Closed.'],
  [{ result: 8, description: 'Refused.', errors: [] }, 'Refused.'],
  [new Error('Sold out.'), 'Sold out.'],
  ['Sold out.', 'Sold out.'],
  [{ status: 503, statusText: 'Service Unavailable' }, 'That did not work.'],
  [{ result: 1, description: ' ' }, 'That did not work.'],
  [undefined, 'That did not work.'],
  [new TypeError('Cannot read properties of undefined'), 'That did not work.'],
])('%o gives the shopper a text', (failure, text) => {
  // `toContain` lets the rows name only the start of the longer default text.
  expect(failureText(failure)).toContain(text)
})
