import { addressTitle } from '../answer-rules'
import type { StepProps } from '../checkout-steps'
import { ChoiceOrForm } from './choice-or-form'
import { NewAddressForm } from './new-address-form'

export function AddressStep({ checkoutStore }: StepProps) {
  return (
    <ChoiceOrForm
      checkoutStore={checkoutStore}
      answerName="address"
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
      onChoose={address => checkoutStore.choose({ address })}
      addButton={{ text: 'Add new address', hook: 'new-address', formHook: 'new-address-form-cmp' }}
      form={<NewAddressForm checkoutStore={checkoutStore} />}
    />
  )
}
