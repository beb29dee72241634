import type { AddressRecord } from '../../client/records/address'
import { customerAddress } from '../address-service'
import { confirmRemoval } from '../confirm-removal'
import { MakeDefaultSwitch } from '../make-default-switch'
import { SelectButton } from '../select-button'

interface AddressCardProps {
  address: AddressRecord
  /** True at the checkout, where the shopper selects an address. False in the profile. */
  shouldShowSelect?: boolean
  /** Whether the order, or its bill, goes to this address. */
  isSelected: boolean
  isDefault: boolean
  /** At the checkout, selects the address for the order. In the profile, makes the address the default. */
  onUseAddress(): void
  onEditAddress(): void
  onRemoveAddress(): void
}

export function AddressCard(props: AddressCardProps) {
  const { address, shouldShowSelect, isSelected, isDefault, onUseAddress, onEditAddress } = props
  const title = address.title || 'Home'
  return (
    <article class="single-address pm-card pm-white-background">
      <h3>{title}</h3>
      {shouldShowSelect ? (
        <SelectButton
          name={customerAddress(address, true)}
          isSelected={isSelected}
          onSelect={onUseAddress}
        />
      ) : (
        <MakeDefaultSwitch isDefault={isDefault} onChoose={onUseAddress} />
      )}
      <p class="pm-note">
        {address.full_address}
        {address.apt && (
          <>
            <br />
            Apt: #{address.apt}
          </>
        )}
      </p>
      <div class="card-ways">
        <button type="button" class="pm-clear-button" onClick={() => onEditAddress()}>
          EDIT
        </button>
        {!shouldShowSelect && (
          <button type="button" class="pm-clear-button" onClick={() => removeIfConfirmed(props)}>
            DELETE
          </button>
        )}
      </div>
    </article>
  )
}

async function removeIfConfirmed({ address, onRemoveAddress }: AddressCardProps) {
  const question = `Are you sure you want to delete "${customerAddress(address, true)}"?`
  if (await confirmRemoval('Delete Address', question, 'remove-address-pop-up')) onRemoveAddress()
}
