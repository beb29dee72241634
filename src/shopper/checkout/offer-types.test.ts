/*
 * Checks the order of preference in `chooseOfferType`: the wanted type, then delivery even if
 * listed later, then the first type offered.
 */
import { expect, test } from 'vitest'
import { chooseOfferType } from './offer-types'

test.each([
  ['delivery', ['pick_up', 'shipping'], 'pick_up'],
  ['pick_up', ['shipping'], 'shipping'],
  ['shipping', ['pick_up', 'delivery'], 'delivery'],
  ['shipping', ['delivery', 'shipping'], 'shipping'],
] as const)(
  'a shopper who wants %s at a store that offers only %s gets %s',
  (wanted, offered, type) => {
    expect(chooseOfferType(wanted, offered)).toBe(type)
  },
)
