/*
 * Turns an address into a checkout row's answer: its title, or "Home" without one, above the
 * street and city.
 */
import type { AddressRecord } from '../../client/records/address'
import { cityLine } from './checkout-form-answers'
import { CheckoutRow, type CheckoutRowProps } from './checkout-row'

interface AddressRowProps extends Omit<CheckoutRowProps, 'answer' | 'details'> {
  address?: AddressRecord
}

/** Row of the checkout that shows the chosen address. */
export function AddressRow({ address, ...row }: AddressRowProps) {
  // An address without a street counts as unanswered: the row gets neither answer nor details.
  if (!address?.street_address) return <CheckoutRow {...row} />
  const { title, street_address } = address
  const details = (
    <>
      {street_address}
      <br />
      {cityLine(address)}
    </>
  )
  return <CheckoutRow {...row} answer={title || 'Home'} details={details} />
}
