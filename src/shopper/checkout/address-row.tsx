import type { AddressRecord } from '../../client/records/address'
import { cityLine } from './payment-answers'
import { PaymentRow, type PaymentRowProps } from './payment-row'

interface AddressRowProps extends Omit<PaymentRowProps, 'answer' | 'details'> {
  address?: AddressRecord
}

/** Row of the checkout that shows the chosen address. */
export function AddressRow({ address, ...row }: AddressRowProps) {
  if (!address?.street_address) return <PaymentRow {...row} />
  const { title, street_address } = address
  const details = (
    <>
      {street_address}
      <br />
      {cityLine(address)}
    </>
  )
  return <PaymentRow {...row} answer={title || 'Home'} details={details} />
}
