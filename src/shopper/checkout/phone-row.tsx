import { Component } from 'preact'
import { phoneDigits } from '../../pieces/field-rules'
import { logIfBug } from '../../tools/bugs'
import { phoneFormat } from '../../tools/phone-format'
import type { OrderingCustomer } from './payment-answers'
import { RowBox, RowIcon, RowTitle } from './payment-row'

interface PhoneRowProps {
  id: string
  customer: OrderingCustomer
  isMissing?: boolean
  onPhoneChange?(number: string): Promise<unknown>
}

/**
 * The number that the courier calls, typed in place. As long as it is none the customer has none: an
 * order must not go out with the number that stood there before.
 */
export class PhoneRow extends Component<PhoneRowProps> {
  private typed?: string
  private before?: string
  private hasFocus = false

  /** The customer may be replaced while she types. */
  private readonly take = () => {
    if (this.typed !== undefined) this.props.customer.phone_number = phoneDigits(this.typed) ?? ''
  }

  private readonly leave = async () => {
    this.hasFocus = false
    const { typed } = this
    const { phone_number } = this.props.customer
    if (!phone_number) return
    // Until it is saved, any other answer brings the customer without it.
    if (phoneFormat(phone_number) !== phoneFormat(this.before))
      await this.props.onPhoneChange?.(phone_number).catch(logIfBug)
    if (!this.hasFocus && this.typed === typed) this.typed = undefined
  }

  render({ id, customer, isMissing }: PhoneRowProps) {
    this.take()
    const number = customer.phone_number
    const written = number ? phoneFormat(number) : ''
    return (
      <RowBox id={id} isAnswered={Boolean(number)} isMissing={isMissing}>
        <label class="customer-info-open">
          <RowTitle title="Phone" subtitle={isMissing ? 'Invalid' : 'Required'} />
          <input
            name="phoneNumber"
            type="tel"
            inputMode="tel"
            autocomplete="tel"
            enterkeyhint="done"
            placeholder="Add Number"
            aria-label="Phone"
            aria-required
            aria-invalid={isMissing}
            value={number && !this.hasFocus ? written : (this.typed ?? written)}
            onFocus={() => {
              this.hasFocus = true
              this.before = customer.phone_number
            }}
            onInput={event => {
              this.typed = event.currentTarget.value
              this.take()
            }}
            onKeyDown={event => {
              if (event.key !== 'Enter') return
              event.preventDefault()
              event.currentTarget.blur()
            }}
            onBlur={this.leave}
          />
          {this.hasFocus && (this.typed ?? number) ? (
            this.clearButton()
          ) : (
            <RowIcon isMissing={isMissing} />
          )}
        </label>
      </RowBox>
    )
  }

  private clearButton() {
    return (
      <button
        type="button"
        class="pm-icon-button"
        aria-label="Clear the number"
        // It goes when the field is left: by keyboard it would take the focus with it.
        tabIndex={-1}
        // The field keeps the focus, and the phone its keyboard.
        onPointerDown={event => event.preventDefault()}
        onClick={() => {
          this.typed = ''
          this.take()
        }}
      >
        <i class="fa fa-times fa-small" />
      </button>
    )
  }
}
