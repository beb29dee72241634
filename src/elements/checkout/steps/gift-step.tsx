/*
 * Asks whether the order is a gift and, if so, for the recipient's details and a note. The
 * checkbox and the fields all report through `change`, which merges one changed part into the
 * `gift_data` answer. The next render reads that answer back into the fields, so the step keeps no
 * state of its own.
 */
import type { GiftInfo } from '../../../client/records/club'
import { Field } from '../../../pieces/field'
import { normalizePhone, US_PHONE_PATTERN } from '../../../pieces/field-rules'
import type { StepProps } from '../checkout-steps'
import { isEmail } from '../gift'

export function GiftStep({ checkoutState }: StepProps) {
  const { gift_data = {} } = checkoutState.allAnswers
  // Some browsers fill in several fields before the next render, even with autocomplete off. `gift_data` then
  // lacks the earlier changes, so each change is added to the current answers.
  const change = (answer: GiftInfo) =>
    checkoutState.setAnswers({ gift_data: { ...checkoutState.allAnswers.gift_data, ...answer } })
  // Spread these before a field's own props, because later props win: the note replaces `done`
  // with `enter`, since it has several rows.
  const fieldProps = (name: 'name' | 'phone_number' | 'email' | 'note') => ({
    // Otherwise browsers would fill in the shopper's own data.
    autocomplete: 'off',
    enterkeyhint: 'done' as const,
    value: gift_data[name],
    // The computed key limits the change to this field: typing in the email field calls `change({
    // email: text })` and leaves the name, phone number and note as they were.
    onValue: (text: string) => change({ [name]: text }),
  })
  // Only `is_a_gift` decides whether the recipient's fields show. Unticking the box changes that
  // flag alone, so details typed before stay in `gift_data` and are there again when the box is
  // ticked once more.
  return (
    <>
      <label class="gift-check">
        <input
          class="pm-check"
          type="checkbox"
          checked={gift_data.is_a_gift ?? false}
          onChange={event => change({ is_a_gift: event.currentTarget.checked })}
        />
        Yes, it's a gift
      </label>
      {gift_data.is_a_gift && (
        <>
          <h3>Add recipient details</h3>
          <Field {...fieldProps('name')} required placeholder="Full name *" />
          <div class="field-row">
            <Field
              {...fieldProps('phone_number')}
              class="is-long"
              required
              type="tel"
              placeholder="Phone number *"
              pattern={US_PHONE_PATTERN}
              format={normalizePhone}
              errorMessages={{ pattern: 'Should be xxx xxx xxxx' }}
            />
            <Field
              {...fieldProps('email')}
              class="is-long"
              required
              type="email"
              placeholder="Email address *"
              pattern={isEmail}
              errorMessages={{ pattern: 'Please enter a valid e-mail' }}
            />
          </div>
          <h3>Add a gift note</h3>
          <Field
            {...fieldProps('note')}
            enterkeyhint="enter"
            rows={3}
            placeholder="What do you want the note to say? (Optional)"
          />
        </>
      )}
    </>
  )
}
