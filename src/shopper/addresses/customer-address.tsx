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
import { AddressFormScreen } from './address-form-screen'
import type { AddressPurpose } from './address-form-state'

/**
 * Saves an address, and shows an error message if that fails. `params` has the edited fields, or
 * `{ default: true }` for an address that was selected or added.
 */
type SaveAddress = (address: AddressRecord, params: AddressRecord) => Promise<unknown>

interface CustomerAddressProps {
  customer: Partial<CustomerCopy>
  /** True at the checkout, where the shopper selects an address for the order. */
  shouldShowSelect?: boolean
  /** What the shopper chooses an address for. With 'Billing', the list is for billing addresses. */
  addressState?: AddressPurpose
  /** Saves a delivery address that was selected or edited. */
  onDeliveryAddressSelected: SaveAddress
  onBillingAddressSelected?: SaveAddress
  onAddDeliveryAddress: SaveAddress
  onAddBillingAddress?: SaveAddress
  /** Removes the address, and shows an error message if that fails. */
  onRemoveDeliveryAddress?(address: AddressRecord): Promise<unknown>
  /** Closes the list. Called by the close button, and at the checkout after an address was selected or added. */
  onDone(): void
}

/** The list of the shopper's addresses. */
export class CustomerAddress extends Component<CustomerAddressProps> {
  private hideForm?: () => void
  private readonly list = createRef<HTMLDivElement>()
  /** The address that the shopper has just made the default, until the backend has answered. */
  private pendingDefault?: AddressRecord
  /** A shopper without any address sees the form for a new address instead of the list. */
  private isAddingFirstAddress = !this.addresses.length

  /** Recovers the focus if it was on an address that is deleted now. */
  override componentDidUpdate() {
    recoverFocus(this.list.current)
  }

  override componentWillUnmount() {
    this.hideForm?.()
  }

  private get isBilling() {
    return this.props.addressState === 'Billing'
  }

  /** The listed addresses, with the selected address first. */
  private get addresses(): AddressRecord[] {
    const { allAddresses = [], deliveryAddresses = [] } = this.props.customer
    const addresses = this.isBilling ? allAddresses : deliveryAddresses
    const isSelected = (address: AddressRecord) => this.isSelected(address)
    return [...addresses.filter(isSelected), ...addresses.filter(address => !isSelected(address))]
  }

  /** Whether the shopper's orders go to this address or, in the list of billing addresses, the bills. */
  private isSelected({ id }: AddressRecord): boolean {
    const { billing_address, default_address } = this.props.customer
    return sameId(id, (this.isBilling ? billing_address : default_address)?.id)
  }

  /** Stores the address as the default in the shopper's account. At the checkout, the list then closes. */
  private readonly makeDefault = (address: AddressRecord) => {
    const { shouldShowSelect, onDone } = this.props
    if (!this.isSelected(address)) {
      this.pendingDefault = address
      const change = this.saveChange(address, { default: true })
      inBackground(
        change.finally(() => {
          this.pendingDefault = undefined
        }),
      )
    }
    if (shouldShowSelect) onDone()
  }

  private saveChange(address: AddressRecord, params: AddressRecord): Promise<unknown> {
    const { onDeliveryAddressSelected, onBillingAddressSelected } = this.props
    const save = (this.isBilling && onBillingAddressSelected) || onDeliveryAddressSelected
    return save(address, params)
  }

  private saveNewAddress(address: AddressRecord): Promise<unknown> {
    const { onAddDeliveryAddress, onAddBillingAddress } = this.props
    const save = (this.isBilling && onAddBillingAddress) || onAddDeliveryAddress
    return save(address, { default: true })
  }

  private renderForm(hide: () => void, onSaved: () => void, addressToEdit?: AddressRecord) {
    const { shouldShowSelect, addressState, onDone } = this.props
    return (
      <AddressFormScreen
        purpose={addressState}
        addressToEdit={addressToEdit}
        saveAddress={address =>
          addressToEdit ? this.saveChange(address, address) : this.saveNewAddress(address)
        }
        // An address added at the checkout is meant for this order, so the list closes.
        onSaved={() => {
          onSaved()
          if (shouldShowSelect && !addressToEdit) onDone()
        }}
        hide={hide}
      />
    )
  }

  private openForm(addressToEdit?: AddressRecord) {
    this.hideForm = openModal(({ hide }) => this.renderForm(hide, hide, addressToEdit))
  }

  private readonly showList = () => {
    this.isAddingFirstAddress = false
  }

  render({ shouldShowSelect, onRemoveDeliveryAddress, onDone }: CustomerAddressProps) {
    const { addresses, pendingDefault } = this
    if (this.isAddingFirstAddress) return this.renderForm(onDone, this.showList)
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
                isSelected={this.isSelected(address)}
                isDefault={pendingDefault ? address === pendingDefault : Boolean(address.default)}
                onUseAddress={() => this.makeDefault(address)}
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
          mainAriaLabel="customer-new-address"
          mainAction={() => this.openForm()}
        />
      </div>
    )
  }
}
