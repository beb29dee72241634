/*
 * Shows the data of one recipient as a form and passes the shopper's edits on to the order. The
 * form keeps no text of its own: what is typed goes to the draft through `setText`, and the fields
 * show the draft's `values` at the next render. Submitting gives the draft to `order.save`, whose
 * progress and refusal come back through the draft's `pendingSave` and `refusal`.
 */
import { Component } from 'preact'
import type { RecipientField } from '../../../models/corporate-order'
import { Field, type FieldProps } from '../../../pieces/field'
import { Form } from '../../../pieces/form'
import { BusyButton } from '../busy-button'
import { ErrorMessage } from '../error-message'
import type { CompanyGiftsOrder } from './company-gifts-order'
import type { RecipientDraft } from './recipient-draft'

interface EditRecipientFormProps {
  order: CompanyGiftsOrder
  draft: RecipientDraft
  isLocked: boolean
}

type ShownData = Pick<RecipientDraft, 'recipient' | 'typedFields' | 'refusal' | 'pendingSave'> & {
  isLocked: boolean
}

/** A company can have hundreds of recipients, so each form renders only if its own data has changed. */
export class EditRecipientForm extends Component<EditRecipientFormProps> {
  /**
   * The draft changes in place through `setText`, so the old and the new props can hold the same
   * draft. That is why its data is remembered here, to compare with at the next update.
   */
  private shownData?: ShownData

  override shouldComponentUpdate({ draft, isLocked }: EditRecipientFormProps) {
    const { recipient, typedFields, refusal, pendingSave } = draft
    const now = { recipient, typedFields, refusal, pendingSave, isLocked }
    // Compares by identity, so a change inside `typedFields` shows only if the draft replaces that
    // object. At the first update `shownData` is still undefined, which differs from the boolean
    // `isLocked`, so the form renders.
    const isSame = Object.entries(now).every(
      ([name, value]) => value === this.shownData?.[name as keyof ShownData],
    )
    this.shownData = now
    return !isSame
  }

  render({ order, draft, isLocked }: EditRecipientFormProps) {
    const { values, refusal } = draft
    // `more` comes last in the field, so it can override the defaults above it.
    const renderField = (name: RecipientField, placeholder: string, more?: Partial<FieldProps>) => (
      <Field
        // Otherwise browsers would fill in the shopper's own data.
        autocomplete="off"
        placeholder={placeholder}
        value={values[name]}
        disabled={isLocked}
        onValue={text => draft.setText(name, text)}
        {...more}
      />
    )
    // "Update" stays enabled during a pending save, even if the draft has no other change, and
    // shows as busy. The key gives each new refusal text a new message element.
    return (
      <Form onSubmit={() => void order.save(draft)}>
        <div class="field-row">
          {renderField('name', 'Name', { class: 'is-long' })}
          {renderField('email', 'email', { class: 'is-long', inputMode: 'email' })}
          {renderField('phone_number', 'Phone Number', { class: 'is-long', type: 'tel' })}
        </div>
        {renderField('street_address', 'Street Address')}
        <div class="field-row">
          {renderField('city', 'City', { class: 'is-line' })}
          {renderField('state', 'State')}
          {renderField('zipcode', 'Zip Code', { inputMode: 'numeric' })}
          {renderField('apt', 'Apt.')}
        </div>
        <div class="field-row">
          {renderField('gift_note', 'Gift Note', { class: 'is-line', rows: 2 })}
          <BusyButton
            type="submit"
            class="button-pellmora-outline"
            isBusy={Boolean(draft.pendingSave)}
            disabled={isLocked || !(draft.isChanged || draft.pendingSave)}
          >
            Update
          </BusyButton>
        </div>
        {refusal && <ErrorMessage key={refusal} text={refusal} />}
      </Form>
    )
  }
}
