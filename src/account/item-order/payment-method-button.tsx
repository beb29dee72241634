/*
 * Draws the state of a `Payer` as a button: the card, an invitation to add one, or a spinner. It
 * keeps no state and leaves the click to its parent.
 */
import { SpinnerIcon } from '../../pieces/spinner'
import type { Payer } from './payer'
import { PaymentMethodSummary } from './payment-method-summary'

interface PaymentMethodButtonProps {
  payer: Payer
  disabled?: boolean
  onOpen(): void
}

/** A button with the card that will be charged. It opens the list of cards. */
export function PaymentMethodButton({ payer, disabled, onOpen }: PaymentMethodButtonProps) {
  const { customer, card } = payer
  // Null means that nobody is signed in or that the request failed; the form then offers "Login to
  // Continue" or "Try again". Undefined means that the shopper is still loading, which gives a
  // disabled button with a spinner.
  if (customer === null) return null
  return (
    <button
      type="button"
      class="payment-method-selector"
      data-hook="payment-method-selector"
      disabled={disabled || !customer}
      onClick={onOpen}
    >
      {card && (
        <>
          <PaymentMethodSummary info={card} />
          <span class="pm-change" data-hook="change-payment-method">
            (Change)
          </span>
        </>
      )}
      {customer && !card && (
        <>
          <i class="fa fa-credit-card" />
          <span data-hook="add-payment-method">Add Your Payment Method (Click) </span>
        </>
      )}
      {!customer && (
        <span data-hook="payment-method-spinner">
          <SpinnerIcon />
        </span>
      )}
    </button>
  )
}
