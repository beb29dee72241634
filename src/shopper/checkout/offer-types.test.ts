import { expect, test } from 'vitest'
import { chooseOfferType } from './offer-types'

test.each([
  ['delivery', ['pick_up', 'shipping'], 'pick_up'],
  ['pick_up', ['shipping'], 'shipping'],
  ['shipping', ['pick_up', 'delivery'], 'delivery'],
  ['shipping', ['delivery', 'shipping'], 'shipping'],
] as const)('a %s cart at a store with %s', (wanted, offered, type) => {
  expect(chooseOfferType(wanted, offered)).toBe(type)
})
