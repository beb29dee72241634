/*
 * Runs the formatting and validity functions of card-brand.ts through tables of typed texts, plus
 * one test with a fixed clock for the expiry check.
 */
import { expect, test } from 'vitest'
import {
  formatCardNumber,
  formatExpiry,
  isCardNumber,
  isNotExpired,
  isSecurityCode,
} from './card-brand'

// The second row differs from the first by its last digit, so the checksum alone rejects it.
test.each([
  ['4242424242424242', '4242 4242 4242 4242', true, 3],
  ['4242-4242-4242-4241', '4242 4242 4242 4241', false, 3],
  ['378282246310005', '3782 822463 10005', true, 4],
  ['30569309025904', '3056 930902 5904', true, 3],
  ['5555555555554444', '5555 5555 5555 4444', true, 3],
  ['2223003122003222', '2223 0031 2200 3222', true, 3],
  ['6759649826438453', '6759 6498 2643 8453', true, 3],
  ['42424', '4242 4', false, 3],
  ['', '', false, 3],
])(
  'the card number “%s” is written “%s”, its validity is %s, and its security code has %i digits',
  (typed, written, isValid, codeLength) => {
    expect(formatCardNumber(typed)).toBe(written)
    expect(isCardNumber(written)).toBe(isValid)
    // Without digits no brand is found, so the empty number accepts codes of three and of four
    // digits.
    expect([isSecurityCode('123', typed), isSecurityCode('1234', typed)]).toEqual([
      codeLength === 3,
      codeLength === 4 || !typed,
    ])
  },
)

// A year that starts with "20" keeps three digits until the fourth arrives, while "345" is cut to
// "34".
test.each([
  ['1', '1'],
  ['3', '03'],
  ['1/', '01'],
  ['123', '12/3'],
  ['12/34', '12/34'],
  ['12/2034', '12/34'],
  ['122034', '12/34'],
  ['12/203', '12/203'],
  [' 03 / 27', '03/27'],
  ['12/345', '12/34'],
])('an expiry date typed as “%s” is shown as “%s”', (typed, written) =>
  expect(formatExpiry(typed)).toBe(written),
)

test('a card is valid until the end of its month', () => {
  const now = new Date('2027-03-31T20:00:00')
  // "03/27" counts until 1 April 2027 begins, four hours after `now`.
  const dates = ['03/27', '02/27', '13/30', '00/30', '12/', '12/27']
  expect(dates.filter(date => isNotExpired(date, now))).toEqual(['03/27', '12/27'])
})
