import { expect, test } from 'vitest'
import { capitalize, titleCase } from './capitalize'
import { format } from './format'
import { offerType } from './offer-type'
import { censoredPhone, phoneFormat } from './phone-format'
import { shortId } from './short-id'

test.each([
  // Each row: a function, what it returns for a number, and what it returns for a missing value.
  [capitalize, '2015550123', ''],
  [titleCase, '2015550123', ''],
  [offerType, '2015550123', ''],
  [shortId, '20155501', ''],
  [format, '2015550123', ''],
  [phoneFormat, '(201) 555-0123', 'missing'],
  [censoredPhone, 'XXX-XXX-0123', 'your phone'],
])('%o returns a text even for a number or a missing value', (helper, ofNumber, ofNothing) => {
  expect(helper(2015550123)).toBe(ofNumber)
  for (const nothing of [null, undefined]) expect(helper(nothing)).toBe(ofNothing)
})
