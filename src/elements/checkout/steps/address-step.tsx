/*
 * Lets the shopper pick an address of the account or add one. The step only supplies the picker
 * with the list, the current answer and the form, and the picker decides which of them to show. A
 * choice is written to the `address` answer, from which `current` is read on the next render.
 */
import { addressTitle } from '../answer-rules'
import type { StepProps } from '../checkout-steps'
import { AddressOrCardPicker } from './address-or-card-picker'
import { NewAddressForm } from './new-address-form'

/**
 * Until there is a customer the list is empty, so without an address answer the picker goes
 * straight to the form.
 */
export function AddressStep({ checkoutState }: StepProps) {
  return (
    <AddressOrCardPicker
      checkoutState={checkoutState}
      itemKind="address"
      items={checkoutState.customer?.allAddresses ?? []}
      current={checkoutState.allAnswers.address}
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
      onChoose={address => checkoutState.setAnswers({ address })}
      newItemButton={{
        text: 'Add new address',
        dataHook: 'new-address',
        formDataHook: 'new-address-form-cmp',
      }}
      form={<NewAddressForm checkoutState={checkoutState} />}
    />
  )
}
