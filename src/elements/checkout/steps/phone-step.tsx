import { Component } from 'preact'
import { normalizePhone, phoneDigits } from '../../../pieces/field-rules'
import type { StepProps } from '../checkout-steps'

/** A number counts once she has left the field, or with Enter. */
export class PhoneStep extends Component<StepProps> {
  /** What stands there while she types. */
  private typed?: string

  private readonly give = () => {
    if (this.typed !== undefined) void this.props.store.savePhone(this.typed)
    this.typed = undefined
  }

  render({ store }: StepProps) {
    const text = this.typed ?? normalizePhone(store.data.phone_number ?? '')
    const isRight = phoneDigits(text) !== undefined
    const isWrong = text !== '' && !isRight
    const refusal = this.typed === undefined ? store.phoneRefusal : undefined
    return (
      <>
        <p>Please enter your phone</p>
        <div class={`phone-field ${isRight ? 'is-right' : ''} ${isWrong ? 'is-wrong' : ''}`}>
          <input
            class="pm-input"
            type="tel"
            name="phoneNumber"
            placeholder="XXX XXX XXXX"
            aria-label="enter phone number"
            autocomplete="tel"
            enterkeyhint="done"
            data-hook="phone-number-input"
            aria-invalid={isWrong}
            value={text}
            onInput={event => {
              this.typed = event.currentTarget.value
            }}
            onKeyUp={event => event.key === 'Enter' && this.give()}
            onBlur={this.give}
          />
          {text && <i class={`fa fa-${isRight ? 'check' : 'times'}`} />}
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
