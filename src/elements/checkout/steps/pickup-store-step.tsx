/*
 * Lists the stores where the shopper can collect the order, and saves the whole record of the
 * chosen one in the answers.
 */
import type { StepProps } from '../checkout-steps'
import { ListPicker } from './list-picker'

export function PickupStoreStep({ checkoutState }: StepProps) {
  const { fulfillers = [] } = checkoutState.options
  // Matched by `entity_str` below, because the saved record need not be the same object as the one
  // in the list.
  const { fulfiller } = checkoutState.allAnswers
  return (
    <>
      <p>Great! Where would you like to get the order from?</p>
      <ListPicker
        items={fulfillers}
        current={fulfillers.find(({ entity_str }) => entity_str === fulfiller?.entity_str)}
        dataHooks={{
          box: 'current-fulfiller-container',
          current: 'current-fulfiller',
          option: 'fulfiller-option',
        }}
        renderItem={({ name, address }) => (
          <span class="pm-item-text">
            <b data-hook="fulfiller-name">{name}</b>{' '}
            <small data-hook="fulfiller-address">{address?.full_address}</small>
          </span>
        )}
        onChoose={fulfiller => checkoutState.setAnswers({ fulfiller })}
      />
    </>
  )
}
