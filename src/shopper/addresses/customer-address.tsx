import { Component, createRef } from 'preact'
import type { AddressRecord } from '../../client/records/address'
import type { CustomerCopy } from '../../models/customer-account'
import { openModal } from '../../pieces/modal'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { recoverFocus } from '../../pieces/recover-focus'
import { ScreenFooter } from '../../pieces/screen-footer'
import { WidgetHeader } from '../../pieces/widget-header'
import { inBackground } from '../../tools/in-background'
import { sameId } from '../../tools/same-id'
import { AddressCard } from './address-card'
import type { AddressUse } from './address-form'
import { AddressFormScreen } from './address-form-screen'

/** `params` say what is asked for: the default, or the edited fields. */
type Change = (address: AddressRecord, params: AddressRecord) => Promise<unknown>

/** All of them fail when a change was not made, and have told the shopper why by then. */
interface CustomerAddressProps {
  customer: Partial<CustomerCopy>
  /** At the checkout an address is chosen; in the profile they are looked after. */
  shouldShowSelect?: boolean
  addressState?: AddressUse
  onDeliveryAddressSelected: Change
  onBillingAddressSelected?: Change
  onAddDeliveryAddress: Change
  onAddBillingAddress?: Change
  onRemoveDeliveryAddress?(address: AddressRecord): Promise<unknown>
  /** Leaves the list, also when a choice was made. */
  onDone(): void
}

/** The shopper's addresses. */
export class CustomerAddress extends Component<CustomerAddressProps> {
  private hideForm?: () => void
  private readonly list = createRef<HTMLDivElement>()
  /** The default-to-be, while its answer is on the way. */
  private chosen?: AddressRecord
  /** With nothing to choose from, the form is what she has come for. */
  private isFirst = !this.addresses.length

  /** What was deleted had the focus. */
  override componentDidUpdate() {
    recoverFocus(this.list.current)
  }

  override componentWillUnmount() {
    this.hideForm?.()
  }

  private get isBilling() {
    return this.props.addressState === 'Billing'
  }

  /** The one in use stands first. */
  private get addresses(): AddressRecord[] {
    const { allAddresses = [], deliveryAddresses = [] } = this.props.customer
    const addresses = this.isBilling ? allAddresses : deliveryAddresses
    const isCurrent = (address: AddressRecord) => this.isCurrent(address)
    return [...addresses.filter(isCurrent), ...addresses.filter(address => !isCurrent(address))]
  }

  private isCurrent({ id }: AddressRecord): boolean {
    const { billing_address, default_address } = this.props.customer
    return sameId(id, (this.isBilling ? billing_address : default_address)?.id)
  }

  private readonly use = (address: AddressRecord) => {
    const { shouldShowSelect, onDone } = this.props
    if (!this.isCurrent(address)) {
      this.chosen = address
      const change = this.change(address, { default: true })
      inBackground(
        change.finally(() => {
          this.chosen = undefined
        }),
      )
    }
    if (shouldShowSelect) onDone()
  }

  private change(address: AddressRecord, params: AddressRecord): Promise<unknown> {
    const { onDeliveryAddressSelected, onBillingAddressSelected } = this.props
    const change = (this.isBilling && onBillingAddressSelected) || onDeliveryAddressSelected
    return change(address, params)
  }

  private add(address: AddressRecord): Promise<unknown> {
    const { onAddDeliveryAddress, onAddBillingAddress } = this.props
    const add = (this.isBilling && onAddBillingAddress) || onAddDeliveryAddress
    return add(address, { default: true })
  }

  private form(hide: () => void, onSaved: () => void, stored?: AddressRecord) {
    const { shouldShowSelect, addressState, onDone } = this.props
    return (
      <AddressFormScreen
        use={addressState}
        stored={stored}
        send={address => (stored ? this.change(address, address) : this.add(address))}
        // Whoever adds an address to an order wants it there.
        onSaved={() => {
          onSaved()
          if (shouldShowSelect && !stored) onDone()
        }}
        hide={hide}
      />
    )
  }

  private openForm(stored?: AddressRecord) {
    this.hideForm = openModal(({ hide }) => this.form(hide, hide, stored))
  }

  private readonly showList = () => {
    this.isFirst = false
  }

  render({ shouldShowSelect, onRemoveDeliveryAddress, onDone }: CustomerAddressProps) {
    const { addresses, chosen } = this
    if (this.isFirst) return this.form(onDone, this.showList)
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName={shouldShowSelect ? 'Select an Address' : 'Addresses'}
          onClose={onDone}
          closeLabel="customer-close-addresses-page"
        />
        <div class="pm-content">
          <div class="address-page-container pm-stack" ref={this.list} tabIndex={-1}>
            {addresses.map(address => (
              <AddressCard
                key={address.id}
                address={address}
                shouldShowSelect={shouldShowSelect}
                isCurrent={this.isCurrent(address)}
                isDefault={chosen ? address === chosen : Boolean(address.default)}
                onUseAddress={() => this.use(address)}
                onEditAddress={() => this.openForm(address)}
                onRemoveAddress={() => {
                  const removal = onRemoveDeliveryAddress?.(address)
                  if (removal) inBackground(removal)
                }}
              />
            ))}
            {!addresses.length && (
              <PlaceholderPage icon="fa-home" title="You currently have no addresses" />
            )}
          </div>
        </div>
        <ScreenFooter
          mainIcon="fa-home"
          mainText="Add a New Address"
          mainLabel="customer-new-address"
          mainAction={() => this.openForm()}
        />
      </div>
    )
  }
}
