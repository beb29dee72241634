/*
 * Pins down how missing, empty and zero values are treated, in the checks of addresses and payment
 * forms and in the texts.
 */
import { expect, test } from 'vitest'
import { addressService, customerAddress } from './address-service'

test('a message lists the empty fields of a form, in the form’s order', () => {
  // Four fields count as empty, among them the null month and the cvv of 0. The title is empty
  // too, but optional.
  const card = { cardholderName: 'A', zipcode: '', number: '', month: null, title: '', cvv: 0 }
  expect(addressService.formatKeys(card)).toBe(
    'Please Enter: Zipcode, Card Number, Exp. Month, Cvv',
  )
  // An empty object is truthy, so `location` counts as filled in and nothing follows the colon.
  expect(addressService.formatKeys({ location: {} })).toBe('Please Enter: ')
  expect([card, { number: '4111' }].map(addressService.allPaymentInfo)).toEqual([false, true])
})

test('an address with an empty required field is incomplete', () => {
  const { addressCheck: isIncomplete } = addressService
  const home = { street_address: '1 Main St', city: 'Boston', state: 'MA', zipcode: '' }
  expect([undefined, {}, home].map(isIncomplete)).toEqual([true, true, true])
  // Passes because city, state and zipcode are absent, while `home` fails for having an empty
  // zipcode.
  expect(isIncomplete({ street_address: '1 Main St' })).toBe(false)
  const withoutZipcode = { ...home, street_number: '1', country_code: 'US', place_id: 'p' }
  expect(addressService.isAddressValid(withoutZipcode)).toBe(true)
  expect(addressService.isAddressValid(withoutZipcode, true)).toBe(false)
})

test.each([
  [{ title: 'Office', full_address: '1 Main St', apt: '4B' }, 'Office - 1 Main St, Apt: #4B'],
  [{ apt: '4B' }, 'Home - Apt: #4B'],
  [null, 'Address missing'],
])('%j is listed as "%s"', (address, line) => {
  expect(customerAddress(address, true)).toBe(line)
})
