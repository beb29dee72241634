/*
 * Checks each phone in both forms of `phoneFormat`, for reading and for a link, and then the
 * censored form.
 */
import { expect, test } from 'vitest'
import { censoredPhone, phoneFormat } from './phone-format'

// "555-0123" has no area code, so the pattern doesn't match and both forms keep the hyphen.
test.each([
  ['201.555.0123', '(201) 555-0123', '2015550123'],
  ['+1 (201) 555 0123', '1 (201) 555-0123', '12015550123'],
  ['555-0123', '555-0123', '555-0123'],
  ['', 'missing', 'missing'],
])('%s', (phone, shown, digits) => {
  expect(phoneFormat(phone)).toBe(shown)
  expect(phoneFormat(phone, true)).toBe(digits)
})

test('a censored phone shows its end only', () => {
  expect(censoredPhone('201-555-0123')).toBe('XXX-XXX-0123')
  expect(censoredPhone(undefined)).toBe('your phone')
})
