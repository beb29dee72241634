/*
 * Asks which fulfiller the order should come from. The choice is stored as the whole record, and
 * it is looked up again in the current options on each render.
 */
import type { StepProps } from '../checkout-steps'
import { CurrentChoice } from './current-choice'

export function LocationStep({ store }: StepProps) {
  const { fulfillers = [] } = store.options
  // `CurrentChoice` marks a row by object identity, so `current` has to be the entry from
  // `fulfillers` and not the stored record. If the stored one is no longer listed, `current` is
  // undefined and the list shows open.
  const { fulfiller } = store.data
  return (
    <>
      <p>Great! Where would you like to get the order from?</p>
      <CurrentChoice
        items={fulfillers}
        current={fulfillers.find(({ entity_str }) => entity_str === fulfiller?.entity_str)}
        hooks={{
          box: 'current-fulfiller-container',
          current: 'current-fulfiller',
          option: 'fulfiller-option',
        }}
        row={({ name, address }) => (
          <span class="pm-item-text">
            <b data-hook="fulfiller-name">{name}</b>{' '}
            <small data-hook="fulfiller-address">{address?.full_address}</small>
          </span>
        )}
        onChoose={fulfiller => store.choose({ fulfiller })}
      />
    </>
  )
}
