import { addressTitle } from '../answers'
import type { StepProps } from '../checkout-steps'
import { ChoiceOrForm } from './choice-or-form'
import { NewAddressForm } from './new-address-form'

export function AddressStep({ store }: StepProps) {
  return (
    <ChoiceOrForm
      store={store}
      answerName="address"
      items={store.customer?.allAddresses ?? []}
      current={store.data.address}
      hooks={{
        box: 'current-address-container',
        current: 'current-address',
        option: 'address-option',
      }}
      row={address => (
        <span class="pm-item-text">
          <b data-hook="address-title">{addressTitle(address)}</b>{' '}
          <small data-hook="address-full">{address.full_address}</small>
        </span>
      )}
      onChoose={address => store.choose({ address })}
      addButton={{ text: 'Add new address', hook: 'new-address', formHook: 'new-address-form-cmp' }}
      form={<NewAddressForm store={store} />}
    />
  )
}
