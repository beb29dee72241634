import type { AddressRecord } from '../../client/records/address'
import { inBackground } from '../../tools/in-background'
import { addressService } from '../address-service'
import { AddressRow } from './address-row'
import type { OrderingCustomer } from './payment-answers'
import { focusRow, type PaymentRowProps } from './payment-row'

interface BillingRowProps
  extends Pick<PaymentRowProps, 'id' | 'title' | 'subtitle' | 'isMissing' | 'onOpen'> {
  customer: OrderingCustomer
  /** Has the card's bill go to an address that she has already. */
  onUseAddress?(address: AddressRecord): Promise<unknown>
}

/** Where the card's bill goes. With most shoppers that is where they live, and takes one tap. */
export function BillingRow({ customer, onUseAddress, ...row }: BillingRowProps) {
  const { default_address: home, billing_address } = customer
  const isOpen = addressService.addressCheck(billing_address)
  const canUse = isOpen && home && !addressService.addressCheck(home)
  return (
    <AddressRow {...row} address={billing_address} placeholder="Add Billing Address">
      {onUseAddress && canUse && (
        <button
          type="button"
          class="customer-info-note notes-placesholder"
          onClick={() => use(customer, home, onUseAddress)}
        >
          <i class="fa fa-home fa-small" /> Use {home.street_address}
        </button>
      )}
    </AddressRow>
  )
}

/** It is her answer at once: an order that she places now waits until her account has it, too. */
function use(
  customer: OrderingCustomer,
  home: AddressRecord,
  save: (address: AddressRecord) => Promise<unknown>,
) {
  const before = customer.billing_address
  customer.billing_address = { ...home }
  inBackground(
    save(home).catch(failure => {
      customer.billing_address = before
      throw failure
    }),
  )
  // What she has just pressed is gone.
  focusRow('billing')
}
