import type { CorporateOrderRecord, RecipientRecord } from '../client/records/corporate-order'
import { digest } from '../tools/digest'
import { toCents } from '../tools/money'

export const ADDRESS_FIELDS = ['street_address', 'city', 'state', 'zipcode', 'apt'] as const
const FIELDS = ['name', 'email', 'phone_number', 'gift_note', ...ADDRESS_FIELDS] as const

/** All that can be typed about somebody who gets a gift. */
export type RecipientField = (typeof FIELDS)[number]
export type RecipientFields = Record<RecipientField, string>

export interface RecipientModel extends RecipientRecord {}

/** One who gets a gift. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: all fields of the record are its own
export class RecipientModel {
  constructor(record: RecipientRecord) {
    Object.assign(this, record)
  }

  /** What is missing is an empty text. */
  get fields(): RecipientFields {
    const known = { ...this, ...this.address } as Partial<RecipientFields>
    return Object.fromEntries(
      FIELDS.map(field => [field, String(known[field] ?? '')]),
    ) as RecipientFields
  }
}

/** Gifts of a company for many people. It stays as it is: each answer of the store makes a new one. */
export class CorporateOrderModel {
  declare readonly id: string
  declare readonly state?: string
  readonly recipients: readonly RecipientModel[]
  private mark?: string

  constructor(record: CorporateOrderRecord) {
    Object.assign(this, record)
    this.recipients = (record.recipients ?? []).map(recipient => new RecipientModel(recipient))
  }

  /** From then on the store has it. */
  get isPlaced(): boolean {
    return this.state === 'pending'
  }

  get hasRecipients(): boolean {
    return this.recipients.length > 0
  }

  get numberOfRecipients(): number {
    return this.recipients.length
  }

  /** Its second name. */
  get recipientsCount(): number {
    return this.numberOfRecipients
  }

  /** An amount for each of them, in whole cents. */
  calculateTotalWithRecipients(amount: number): number {
    return (toCents(amount) * this.numberOfRecipients) / 100
  }

  /** By which the same people, at the same addresses, are known again. */
  get peopleMark(): string {
    this.mark ??= digest(JSON.stringify(this.recipients.map(({ id, ...person }) => person)))
    return this.mark
  }
}
