/*
 * Lets the shopper pay with a payment method of the account or add a card. The step waits for the
 * account's list, then leaves it to the picker to show the chosen method, the list or the form.
 * `PaymentRow` draws a method the same way in the closed picker and in the open list.
 */
import { nonCardIcon, type PaymentMethod } from '../../../models/payment-method'
import { Skeleton } from '../../../pieces/skeleton'
import { safeUrl } from '../../../tools/safe-url'
import { nonCreditCardText } from '../answer-rules'
import type { StepProps } from '../checkout-steps'
import { AddressOrCardPicker } from './address-or-card-picker'
import { NewCardForm } from './new-card-form'

export function CardStep({ checkoutState }: StepProps) {
  const { creditCards } = checkoutState.customer ?? {}
  // A missing list differs from an empty one. If it were passed on as empty, the picker would show
  // the form for a new card before the account's cards are known.
  if (!creditCards) return <Skeleton lines={['100%']} />
  return (
    <AddressOrCardPicker
      checkoutState={checkoutState}
      itemKind="credit_card"
      items={creditCards}
      current={checkoutState.allAnswers.credit_card}
      dataHooks={{ box: 'current-credit-card-container', option: 'card-option' }}
      renderItem={method => <PaymentRow method={method} />}
      onChoose={credit_card => checkoutState.setAnswers({ credit_card })}
      newItemButton={{
        text: 'Add new credit card',
        dataHook: 'new-credit-card',
        formDataHook: 'new-cc-form',
      }}
      form={<NewCardForm checkoutState={checkoutState} />}
    />
  )
}

function PaymentRow({ method }: { method: PaymentMethod }) {
  // Other methods are handled first, so the image, number and expiry below are read from credit
  // cards alone. A method without an icon of its own gets the generic card icon.
  if (!method.isCreditCard())
    return (
      <span class="credit-card-row">
        <i class={`fa ${nonCardIcon(method) ?? 'fa-credit-card'}`} /> {nonCreditCardText(method)}
      </span>
    )
  // `translate={false}` keeps page translation from altering the number and the expiry.
  return (
    <span class="credit-card-row" translate={false}>
      <img src={safeUrl(method.image_url)} alt={method.card_type} />{' '}
      <b>{method.formattedNumber(false)}</b> <span>{method.formattedExp()}</span>
    </span>
  )
}
