/*
 * Checks that `copyOfAddress` moves `street` into a missing `street_address`, drops it beside a
 * filled one, and turns `undefined` into `{}`.
 */
import { expect, test } from 'vitest'
import { copyOfAddress } from './address-book'

test.each([
  [
    { street: '1 Elm St', city: 'Newport' },
    { street_address: '1 Elm St', city: 'Newport' },
  ],
  [{ street_address: '2 Oak St', street: '1 Elm St' }, { street_address: '2 Oak St' }],
  [undefined, {}],
])('the address %o is copied as %o', (address, copy) => {
  expect(copyOfAddress(address)).toEqual(copy)
})
