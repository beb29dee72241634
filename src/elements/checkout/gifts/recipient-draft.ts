import type { RecipientRecord } from '../../../client/records/corporate-order'
import {
  ADDRESS_FIELDS,
  type RecipientField,
  type RecipientFields,
  type RecipientModel,
} from '../../../models/corporate-order'

const OWN_FIELDS = ['name', 'email', 'phone_number', 'gift_note'] as const

/** What has been typed about one recipient. It stays until the store has it, whatever else is shown. */
export class RecipientDraft {
  /** A new record with each letter. */
  typed: Partial<RecipientFields> = {}
  /** Why the store did not take it. */
  refusal = ''
  saving?: Promise<boolean>

  constructor(public recipient: RecipientModel) {}

  get values(): RecipientFields {
    return { ...this.recipient.fields, ...this.typed }
  }

  get isChanged(): boolean {
    const typed = Object.entries(this.typed) as [RecipientField, string][]
    return typed.some(([field, text]) => text !== this.recipient.fields[field])
  }

  /** What the store has to learn; an address only as a whole. */
  get changes(): Partial<RecipientRecord> {
    const { values } = this
    const { fields } = this.recipient
    const isNew = (field: RecipientField) => values[field] !== fields[field]
    const pick = (names: readonly RecipientField[]) =>
      Object.fromEntries(names.map(name => [name, values[name]]))
    return {
      ...pick(OWN_FIELDS.filter(isNew)),
      ...(ADDRESS_FIELDS.some(isNew) && { address: pick(ADDRESS_FIELDS) }),
    }
  }

  type(field: RecipientField, text: string) {
    this.typed = { ...this.typed, [field]: text }
  }

  /** The store has it, in its own words perhaps. What was typed in the meantime stays. */
  markSaved(sent: Partial<RecipientFields>) {
    const newer = Object.entries(this.typed).filter(
      ([field, text]) => text !== sent[field as RecipientField],
    )
    this.typed = Object.fromEntries(newer)
  }
}
