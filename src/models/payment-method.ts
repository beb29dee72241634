import type { LegacyCardRecord, PaymentMethodRecord } from '../client/records/payment-method'
import type { FieldsOf } from '../tools/fields-of'

interface NonCardMethod {
  gateway: string
  name: string
  icon: string
}

/** Payment methods that are no cards, by their `cardType`. */
const NON_CARD_METHODS: Record<string, NonCardMethod> = {
  OutOfBand: { gateway: 'out_of_band', name: 'Request an Invoice', icon: 'fa-receipt' },
  PaymentCredit: { gateway: 'payment_credit', name: 'Gift Card Balance', icon: 'fa-gift' },
}

type PaymentMethodSummary = Pick<PaymentMethodCopy, 'cardType' | 'last_4'>

/** The name of a payment method without a card number; undefined for a card. */
export function nonCardName({ cardType = '', last_4 }: PaymentMethodSummary): string | undefined {
  return NON_CARD_METHODS[cardType]?.name ?? ((!last_4 && cardType) || undefined)
}

export function nonCardIcon({ cardType = '' }: PaymentMethodSummary): string | undefined {
  return NON_CARD_METHODS[cardType]?.icon
}

/**
 * A customer's payment method at a store: a card, an invoice, or the balance of gift cards.
 *
 * The constructor also takes a plain copy of a `PaymentMethod`, because an object that is sent to another
 * window loses its methods. Fields like `cardType` and `card_type` are the same: callers use both spellings.
 */
export class PaymentMethod {
  isPaymentMethod = true as const
  createdAt?: string
  updatedAt?: string
  id?: string
  token?: string
  /** Like "Visa"; "OutOfBand" for payment by invoice, and "PaymentCredit" for a gift card balance. */
  cardType?: string
  card_type?: string
  cardholderName?: string
  cardholder_name?: string
  /** Whether the backend has confirmed that this is the default card. */
  isDefault?: boolean
  /** Whether the page shows this as the default card, even if the backend has not confirmed that yet. */
  default?: boolean
  expirationMonth?: string
  expiration_month?: string
  expirationYear?: string
  expiration_year?: string
  imageUrl?: string
  image_url?: string
  last4?: string
  last_4?: string
  /** What is left of the shopper's gift cards, in dollars; only for a gift card balance. */
  currentBalance?: number | null
  /** Like "braintree" for a card. */
  paymentGateway?: string

  constructor(data: PaymentMethodRecord | LegacyCardRecord | PaymentMethodCopy) {
    if ('isPaymentMethod' in data && data.isPaymentMethod) Object.assign(this, data)
    else if ('info' in data && data.info) this.fromPaymentMethod(data)
    else this.fromLegacy(data as LegacyCardRecord)
  }

  /** Fills this object from a record of the backend. */
  fromPaymentMethod(record: PaymentMethodRecord) {
    this.createdAt = record.created_at
    this.updatedAt = record.updated_at
    this.id = record.id
    this.token = record.payment_method_token
    this.cardholderName = this.cardholder_name = record.info?.cardholder_name
    this.currentBalance = record.info?.meta_data?.current_balance
    this.paymentGateway = record.payment_gateway
    this.setCardFields(record.info ?? {})
  }

  /** Fills this object from a record of the older form, which only cards have. */
  fromLegacy(card: LegacyCardRecord) {
    this.token = card.token
    this.currentBalance = null
    this.paymentGateway = 'braintree'
    this.setCardFields(card)
  }

  private setCardFields(card: Omit<LegacyCardRecord, 'token'>) {
    this.cardType = this.card_type = card.card_type
    this.isDefault = this.default = card.default
    this.expirationMonth = this.expiration_month = card.expiration_month
    this.expirationYear = this.expiration_year = card.expiration_year
    this.imageUrl = this.image_url = card.image_url
    this.last4 = this.last_4 = card.last_4
  }

  canSetAsDefault(): boolean {
    return this.isCreditCard()
  }

  isCreditCard(): boolean {
    return this.paymentGateway === 'braintree'
  }

  /** Whether the shopper pays later, by an invoice from the store. */
  isOutOfBand(): boolean {
    return this.isNonCardMethod('OutOfBand')
  }

  /** Whether this is a balance of gift cards. */
  isPaymentCredit(): boolean {
    return this.isNonCardMethod('PaymentCredit')
  }

  private isNonCardMethod(cardType: keyof typeof NON_CARD_METHODS): boolean {
    return this.cardType === cardType && this.paymentGateway === NON_CARD_METHODS[cardType]?.gateway
  }

  /** "**** **** **** 4242", or without `full` "****4242"; for other payment methods their name. */
  formattedNumber(full = true): string {
    const name = nonCardName(this)
    if (name && (full || !this.last_4)) return name
    return `${full ? '**** **** **** ' : '****'}${this.last_4 ?? ''}`
  }

  /** When the card expires, like "04/28". */
  formattedExp(): string {
    if (this.isOutOfBand() || !this.expirationYear) return ''
    return `${this.expirationMonth}/${String(this.expirationYear).slice(2)}`
  }
}

/** A payment method as it arrives from another window: only its fields, without methods. */
export type PaymentMethodCopy = FieldsOf<PaymentMethod>
