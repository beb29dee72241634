import type { RecipientRecord } from '../../../client/records/corporate-order'
import {
  ADDRESS_FIELDS,
  type RecipientField,
  type RecipientFields,
  type RecipientModel,
} from '../../../models/corporate-order'

const NON_ADDRESS_FIELDS = ['name', 'email', 'phone_number', 'gift_note'] as const

/**
 * The changes that the shopper has typed for one recipient of a gift. They stay until the store has accepted
 * them, even if the shopper leaves the form.
 */
export class RecipientDraft {
  /** A new object after each letter, so that the form notices the change. */
  typedFields: Partial<RecipientFields> = {}
  /** Why the store has refused the changes. */
  refusal = ''
  /** Set while the changes are being saved. Resolves with true if the store accepts them. */
  pendingSave?: Promise<boolean>

  constructor(public recipient: RecipientModel) {}

  get values(): RecipientFields {
    return { ...this.recipient.fields, ...this.typedFields }
  }

  get isChanged(): boolean {
    const typed = Object.entries(this.typedFields) as [RecipientField, string][]
    return typed.some(([field, text]) => text !== this.recipient.fields[field])
  }

  /** The changes to send to the store. An address is always sent as a whole. */
  get changes(): Partial<RecipientRecord> {
    const { values } = this
    const { fields } = this.recipient
    const isChanged = (field: RecipientField) => values[field] !== fields[field]
    const pick = (names: readonly RecipientField[]) =>
      Object.fromEntries(names.map(name => [name, values[name]]))
    return {
      ...pick(NON_ADDRESS_FIELDS.filter(isChanged)),
      ...(ADDRESS_FIELDS.some(isChanged) && { address: pick(ADDRESS_FIELDS) }),
    }
  }

  setText(field: RecipientField, text: string) {
    this.typedFields = { ...this.typedFields, [field]: text }
  }

  /**
   * Drops the changes that the store has accepted, because the recipient's record has them now. Text that was
   * typed later stays.
   */
  markSaved(sent: Partial<RecipientFields>) {
    const newer = Object.entries(this.typedFields).filter(
      ([field, text]) => text !== sent[field as RecipientField],
    )
    this.typedFields = Object.fromEntries(newer)
  }
}
