/*
 * Checks the line for a full record, for one without an address, where the colon goes too, and for
 * an empty or absent record, which gives null.
 */
import { expect, test } from 'vitest'
import { addressFormat } from './address-format'

test('formats a store’s name and address in one line', () => {
  const address = { street_address: '1 Elm St', city: 'Bristol', state: 'RI', zipcode: '02809' }
  expect(addressFormat({ id: 'elm', name: 'Elm Wines', address })).toBe(
    'Elm Wines: 1 Elm St, Bristol, RI 02809',
  )
  expect(addressFormat({ id: 'elm', name: 'Elm Wines' })).toBe('Elm Wines')
  expect([addressFormat({} as never), addressFormat()]).toEqual([null, null])
})
