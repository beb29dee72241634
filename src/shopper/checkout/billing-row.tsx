/*
 * Shows the billing address and offers the delivery address as a shortcut while the billing
 * address is unusable. A tap writes the address into the shared customer object at once and saves
 * it in the background. If the save fails, the earlier value returns.
 */
import type { AddressRecord } from '../../client/records/address'
import { inBackground } from '../../tools/in-background'
import { addressService } from '../address-service'
import { AddressRow } from './address-row'
import type { OrderingCustomer } from './checkout-form-answers'
import { type CheckoutRowProps, focusRow } from './checkout-row'

interface BillingRowProps
  extends Pick<CheckoutRowProps, 'id' | 'title' | 'subtitle' | 'hasError' | 'onOpen'> {
  customer: OrderingCustomer
  saveBillingAddress?(address: AddressRecord): Promise<unknown>
}

/**
 * Row of the checkout for the billing address. While there is none, a button chooses the shopper's default
 * delivery address with one tap.
 */
export function BillingRow({ customer, saveBillingAddress, ...row }: BillingRowProps) {
  const { default_address: home, billing_address } = customer
  // `addressCheck` returns true for an address that can't serve as an answer, so the offer needs
  // true here and false for `home`.
  const isUnanswered = addressService.addressCheck(billing_address)
  const canOfferHome = isUnanswered && home && !addressService.addressCheck(home)
  return (
    <AddressRow {...row} address={billing_address} placeholder="Add Billing Address">
      {saveBillingAddress && canOfferHome && (
        <button
          type="button"
          class="customer-info-note notes-placesholder"
          onClick={() => chooseHomeAddress(customer, home, saveBillingAddress)}
        >
          <i class="fa fa-home fa-small" /> Use {home.street_address}
        </button>
      )}
    </AddressRow>
  )
}

function chooseHomeAddress(
  customer: OrderingCustomer,
  home: AddressRecord,
  save: (address: AddressRecord) => Promise<unknown>,
) {
  const addressBefore = customer.billing_address
  // A copy, so that setting a field of the billing address leaves the delivery address as it is.
  customer.billing_address = { ...home }
  inBackground(
    save(home).catch(failure => {
      // Undoes the early change, then throws again so that `inBackground` still receives the
      // failure.
      customer.billing_address = addressBefore
      throw failure
    }),
  )
  // The pressed button disappears, so the row gets the focus.
  focusRow('billing')
}
