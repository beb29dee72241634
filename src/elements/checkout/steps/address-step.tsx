import { addressTitle } from '../answer-rules'
import type { StepProps } from '../checkout-steps'
import { AddressOrCardPicker } from './address-or-card-picker'
import { NewAddressForm } from './new-address-form'

export function AddressStep({ checkoutStore }: StepProps) {
  return (
    <AddressOrCardPicker
      checkoutStore={checkoutStore}
      addressOrCard="address"
      items={checkoutStore.customer?.allAddresses ?? []}
      current={checkoutStore.allAnswers.address}
      dataHooks={{
        box: 'current-address-container',
        current: 'current-address',
        option: 'address-option',
      }}
      renderItem={address => (
        <span class="pm-item-text">
          <b data-hook="address-title">{addressTitle(address)}</b>{' '}
          <small data-hook="address-full">{address.full_address}</small>
        </span>
      )}
      onChoose={address => checkoutStore.setAnswers({ address })}
      newItemButton={{
        text: 'Add new address',
        dataHook: 'new-address',
        formDataHook: 'new-address-form-cmp',
      }}
      form={<NewAddressForm checkoutStore={checkoutStore} />}
    />
  )
}
