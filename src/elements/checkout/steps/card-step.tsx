import { Component } from 'preact'
import type { PaymentMethod } from '../../../models/payment-method'
import { Skeleton } from '../../../pieces/skeleton'
import { safeUrl } from '../../../tools/safe-url'
import { methodText } from '../answers'
import type { StepProps } from '../checkout-steps'
import { CurrentChoice } from './current-choice'
import { NewCardForm } from './new-card-form'

export class CardStep extends Component<StepProps> {
  private isAdding = false

  private readonly leaveForm = () => {
    this.isAdding = false
  }

  render({ store }: StepProps) {
    const { creditCards } = store.customer ?? {}
    const { credit_card } = store.data
    if (!creditCards) return <Skeleton lines={['100%']} />
    const hasNone = !creditCards.length && !credit_card
    if (hasNone || this.isAdding)
      return (
        <>
          <div data-hook="new-cc-form">
            <NewCardForm store={store} onSaved={this.leaveForm} />
          </div>
          {!hasNone && (
            <button
              type="button"
              class="pm-clear-button"
              data-hook="cancel-button"
              onClick={this.leaveForm}
            >
              Cancel
            </button>
          )}
        </>
      )
    return (
      <CurrentChoice
        items={creditCards}
        current={credit_card}
        hooks={{ box: 'current-credit-card-container', option: 'card-option' }}
        row={method => <PaymentRow method={method} />}
        onChoose={credit_card => store.choose({ credit_card })}
        more={{
          text: 'Add new credit card',
          hook: 'new-credit-card',
          onChoose: () => {
            this.isAdding = true
          },
        }}
      />
    )
  }
}

function PaymentRow({ method }: { method: PaymentMethod }) {
  if (!method.isCreditCard())
    return (
      <span class="credit-card-row">
        <i class={`fa fa-${method.isPaymentCredit() ? 'gift' : 'receipt'}`} /> {methodText(method)}
      </span>
    )
  return (
    <span class="credit-card-row" translate={false}>
      <img src={safeUrl(method.image_url)} alt={method.card_type} />{' '}
      <b>{method.formattedNumber(false)}</b> <span>{method.formattedExp()}</span>
    </span>
  )
}
