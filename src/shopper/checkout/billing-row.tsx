import { Component } from 'preact'
import type { AddressRecord } from '../../client/records/address'
import { unheard } from '../../tools/unheard'
import { addressService } from '../address-service'
import { AddressRow } from './address-row'
import type { OrderingCustomer } from './payment-answers'
import { leadTo, type PaymentRowProps } from './payment-row'

interface BillingRowProps extends Pick<PaymentRowProps, 'id' | 'title' | 'subtitle' | 'isMissing'> {
  customer: OrderingCustomer
  onOpen?(): void
  /** Has the card's bill go to an address that she has already. */
  onUseAddress?(address: AddressRecord): Promise<unknown>
}

/** Where the card's bill goes. With most shoppers that is where they live, and takes one tap. */
export class BillingRow extends Component<BillingRowProps> {
  /** As long as her account does not have it yet. */
  private chosen?: AddressRecord

  private use(home: AddressRecord) {
    const { onUseAddress } = this.props
    if (!onUseAddress) return
    this.chosen = home
    unheard(
      onUseAddress(home).finally(() => {
        this.chosen = undefined
      }),
    )
    // What she has just pressed is gone.
    leadTo('billing')
  }

  render({ customer, isMissing, onUseAddress, ...row }: BillingRowProps) {
    const { default_address: home, billing_address } = customer
    const address = this.chosen ?? billing_address
    const isOpen = Boolean(onUseAddress) && addressService.addressCheck(address)
    return (
      <AddressRow
        {...row}
        address={address}
        isMissing={isMissing && !this.chosen}
        placeholder="Add Billing Address"
      >
        {isOpen && home && !addressService.addressCheck(home) && (
          <button
            type="button"
            class="customer-info-note notes-placesholder"
            onClick={() => this.use(home)}
          >
            <i class="fa fa-home fa-small" /> Use {home.street_address}
          </button>
        )}
      </AddressRow>
    )
  }
}
