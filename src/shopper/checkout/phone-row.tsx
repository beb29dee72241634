import { Component } from 'preact'
import { endTypingOnEnter } from '../../pieces/end-typing-on-enter'
import { phoneDigits } from '../../pieces/field-rules'
import { logIfBug } from '../../tools/bugs'
import { phoneFormat } from '../../tools/phone-format'
import type { OrderingCustomer } from './checkout-form-answers'
import { RowBox, RowIcon, RowTitle } from './checkout-row'

interface PhoneRowProps {
  id: string
  customer: OrderingCustomer
  hasError?: boolean
  onPhoneChange?(number: string): Promise<unknown>
}

/**
 * Row of the checkout with a field for the shopper's phone number. While the typed number is incomplete, the
 * customer's record has no number, so that no order is sent with the old number.
 */
export class PhoneRow extends Component<PhoneRowProps> {
  /** What the shopper has typed, until the number is saved. */
  private typedNumber?: string
  /** The customer's number before the shopper began to type. */
  private numberAtFocus?: string
  private hasFocus = false

  /** Called at each drawing: `customer` may be a newer copy of the record, which still has the old number. */
  private readonly copyTypedNumberToCustomer = () => {
    if (this.typedNumber !== undefined)
      this.props.customer.phone_number = phoneDigits(this.typedNumber) ?? ''
  }

  private readonly saveTypedNumber = async () => {
    this.hasFocus = false
    const { typedNumber } = this
    const { phone_number } = this.props.customer
    if (!phone_number) return
    if (phoneFormat(phone_number) !== phoneFormat(this.numberAtFocus))
      await this.props.onPhoneChange?.(phone_number).catch(logIfBug)
    // The typed number is kept until the backend has it: until then, `customer` can get the old number again.
    if (!this.hasFocus && this.typedNumber === typedNumber) this.typedNumber = undefined
  }

  render({ id, customer, hasError }: PhoneRowProps) {
    this.copyTypedNumberToCustomer()
    const number = customer.phone_number
    const formattedNumber = number ? phoneFormat(number) : ''
    return (
      <RowBox id={id} isAnswered={Boolean(number)} hasError={hasError}>
        <label class="customer-info-open">
          <RowTitle title="Phone" subtitle={hasError ? 'Invalid' : 'Required'} />
          <input
            name="phoneNumber"
            type="tel"
            // "size" counts wide letters: 11 of them are as wide as "(401) 555-0142".
            size={11}
            inputMode="tel"
            autocomplete="tel"
            {...endTypingOnEnter}
            placeholder="Add Number"
            aria-label="Phone"
            aria-required
            aria-invalid={hasError}
            value={
              number && !this.hasFocus ? formattedNumber : (this.typedNumber ?? formattedNumber)
            }
            onFocus={() => {
              this.hasFocus = true
              this.numberAtFocus = customer.phone_number
            }}
            onInput={event => {
              this.typedNumber = event.currentTarget.value
              this.copyTypedNumberToCustomer()
            }}
            onBlur={this.saveTypedNumber}
          />
          {this.hasFocus && (this.typedNumber ?? number) ? (
            this.renderClearButton()
          ) : (
            <RowIcon hasError={hasError} />
          )}
        </label>
      </RowBox>
    )
  }

  private renderClearButton() {
    return (
      <button
        type="button"
        class="pm-icon-button"
        aria-label="Clear the number"
        // The button disappears when the field loses the focus, so the Tab key has to skip it.
        tabIndex={-1}
        // The field keeps the focus, so that the phone's keyboard stays open.
        onPointerDown={event => event.preventDefault()}
        onClick={() => {
          this.typedNumber = ''
          this.copyTypedNumberToCustomer()
        }}
      >
        <i class="fa fa-times fa-small" />
      </button>
    )
  }
}
