import type { CorporateOrderRecord, RecipientRecord } from '../client/records/corporate-order'
import { digest } from '../tools/digest'
import { toCents } from '../tools/money'

export const ADDRESS_FIELDS = ['street_address', 'city', 'state', 'zipcode', 'apt'] as const
const RECIPIENT_FIELDS = ['name', 'email', 'phone_number', 'gift_note', ...ADDRESS_FIELDS] as const

export type RecipientField = (typeof RECIPIENT_FIELDS)[number]
export type RecipientFields = Record<RecipientField, string>

export interface RecipientModel extends RecipientRecord {}

/** A recipient of a company's gifts. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the record's fields
export class RecipientModel {
  constructor(record: RecipientRecord) {
    Object.assign(this, record)
  }

  /** The values for the form; a missing one is an empty text. */
  get fields(): RecipientFields {
    const values = { ...this, ...this.address } as Partial<RecipientFields>
    return Object.fromEntries(
      RECIPIENT_FIELDS.map(field => [field, String(values[field] ?? '')]),
    ) as RecipientFields
  }
}

/** A company's order of gifts. It never changes: each answer from the backend becomes a new instance. */
export class CorporateOrderModel {
  declare readonly id: string
  declare readonly state?: string
  readonly recipients: readonly RecipientModel[]
  private cachedDigest?: string

  constructor(record: CorporateOrderRecord) {
    Object.assign(this, record)
    this.recipients = (record.recipients ?? []).map(recipient => new RecipientModel(recipient))
  }

  /** "pending" means that the store has got the order. */
  get isPlaced(): boolean {
    return this.state === 'pending'
  }

  get hasRecipients(): boolean {
    return this.recipients.length > 0
  }

  get numberOfRecipients(): number {
    return this.recipients.length
  }

  /** The same as `numberOfRecipients`, for code that knows the number by this name. */
  get recipientsCount(): number {
    return this.numberOfRecipients
  }

  /** `amount` is the price of one gift. Computed in cents to avoid rounding errors. */
  calculateTotalWithRecipients(amount: number): number {
    return (toCents(amount) * this.numberOfRecipients) / 100
  }

  /** A digest of all recipients and their addresses, which changes when any of them does. */
  get recipientsDigest(): string {
    this.cachedDigest ??= digest(JSON.stringify(this.recipients.map(({ id, ...person }) => person)))
    return this.cachedDigest
  }
}
