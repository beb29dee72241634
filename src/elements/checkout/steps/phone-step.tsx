/*
 * Typed text stays in the component until Enter or blur hands it to the checkout state. After
 * that, the field shows the stored number in normalized form.
 */
import { Component } from 'preact'
import { normalizePhone, phoneDigits } from '../../../pieces/field-rules'
import type { StepProps } from '../checkout-steps'

/** Asks for a phone number, and saves it when the shopper leaves the field or presses Enter. */
export class PhoneStep extends Component<StepProps> {
  /** The text while the shopper types; undefined once it is saved. */
  private typedNumber?: string

  /**
   * Enter saves and clears the typed text, so the blur that follows finds nothing and doesn't save
   * again.
   */
  private readonly save = () => {
    if (this.typedNumber !== undefined) void this.props.checkoutState.savePhone(this.typedNumber)
    this.typedNumber = undefined
  }

  render({ checkoutState }: StepProps) {
    // An emptied field counts as typed text, so the stored number doesn't come back while the
    // shopper edits.
    const text = this.typedNumber ?? normalizePhone(checkoutState.allAnswers.phone_number ?? '')
    const isValid = phoneDigits(text) !== undefined
    // An empty field is neither right nor wrong.
    const isInvalid = text !== '' && !isValid
    // Hidden while the shopper types, because it concerns the number saved before.
    const refusal = this.typedNumber === undefined ? checkoutState.phoneError : undefined
    return (
      <>
        <p>Please enter your phone</p>
        <div class={`phone-field ${isValid ? 'is-right' : ''} ${isInvalid ? 'is-wrong' : ''}`}>
          <input
            class="pm-input"
            type="tel"
            name="phoneNumber"
            placeholder="XXX XXX XXXX"
            aria-label="enter phone number"
            autocomplete="tel"
            enterkeyhint="done"
            data-hook="phone-number-input"
            aria-invalid={isInvalid}
            value={text}
            onInput={event => {
              this.typedNumber = event.currentTarget.value
            }}
            onKeyUp={event => event.key === 'Enter' && this.save()}
            onBlur={this.save}
          />
          {text && <i class={`fa fa-${isValid ? 'check' : 'times'}`} />}
        </div>
        {refusal && (
          <p class="validation-errors" role="alert">
            {refusal}
          </p>
        )}
      </>
    )
  }
}
