import { Component } from 'preact'
import { titleOf } from '../answers'
import type { StepProps } from '../checkout-steps'
import { CurrentChoice } from './current-choice'
import { NewAddressForm } from './new-address-form'

export class AddressStep extends Component<StepProps> {
  private isAdding = false

  private readonly leaveForm = () => {
    this.isAdding = false
  }

  render({ store }: StepProps) {
    const { allAddresses = [] } = store.customer ?? {}
    const { address } = store.data
    const hasNone = !allAddresses.length && !address
    if (hasNone || this.isAdding)
      return (
        <>
          <div data-hook="new-address-form-cmp">
            <NewAddressForm store={store} onSaved={this.leaveForm} />
          </div>
          {!hasNone && (
            <button type="button" class="pm-clear-button" onClick={this.leaveForm}>
              Cancel
            </button>
          )}
        </>
      )
    return (
      <CurrentChoice
        items={allAddresses}
        current={address}
        hooks={{
          box: 'current-address-container',
          current: 'current-address',
          option: 'address-option',
        }}
        row={address => (
          <span class="pm-item-text">
            <b data-hook="address-title">{titleOf(address)}</b>{' '}
            <small data-hook="address-full">{address.full_address}</small>
          </span>
        )}
        onChoose={address => store.choose({ address })}
        more={{
          text: 'Add new address',
          hook: 'new-address',
          onChoose: () => {
            this.isAdding = true
          },
        }}
      />
    )
  }
}
