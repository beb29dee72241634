import { failureText } from '../../client/failure-text'
import type { CardFormData } from '../../outside/payments/card-nonce'
import { singleFlight } from '../../tools/single-flight'
import { formatCardNumber } from './card-brand'

/** A card as the phone's camera reads it; what it can't read is missing. */
export type ScannedCard = Partial<
  Record<'number' | 'month' | 'year' | 'cvv' | 'zipcode' | 'name', string | number | null>
>

type CardField = keyof CardFormData

/** The processor's names of the fields. */
const FIELDS: Record<string, CardField> = {
  number: 'number',
  cvv: 'cvv',
  postalCode: 'zipcode',
  expirationDate: 'expirationDate',
  expirationMonth: 'expirationDate',
  expirationYear: 'expirationDate',
  cardholderName: 'cardholderName',
}

/**
 * A new card, from the first digit until it is stored. It goes nowhere but to whoever saves it, and is
 * forgotten with its form.
 */
export class CardForm {
  readonly card: CardFormData
  /** Why a field was refused, as long as its text stands. */
  readonly refusals: Partial<CardFormData> = {}
  /** What went wrong with none of the fields. */
  fault = ''
  isSaving = false

  constructor(cardholderName = '') {
    this.card = { cardholderName, number: '', expirationDate: '', cvv: '', zipcode: '' }
  }

  setField(field: CardField, text: string) {
    this.card[field] = text
    delete this.refusals[field]
  }

  fillFromScan({ number, month, year, cvv, zipcode, name }: ScannedCard) {
    const expirationDate =
      month && year && `${String(month).padStart(2, '0')}/${String(year).slice(-2)}`
    const read = {
      number: formatCardNumber(String(number ?? '')),
      expirationDate,
      cvv,
      zipcode,
      cardholderName: name,
    }
    for (const [field, text] of Object.entries(read))
      if (text) this.setField(field as CardField, String(text))
  }

  /** Whether it was taken; if not, what is wrong stands at its place. */
  readonly save = singleFlight(async (store: (card: CardFormData) => Promise<unknown>) => {
    for (const field of Object.keys(this.refusals)) delete this.refusals[field as CardField]
    this.fault = ''
    this.isSaving = true
    try {
      await store({ ...this.card })
      return true
    } catch (failure) {
      this.blame(failure)
      return false
    } finally {
      this.isSaving = false
    }
  })

  private blame(failure: unknown) {
    const { message, ...reasons } = Object(failure) as Record<string, unknown>
    const others: string[] = []
    for (const [name, reason] of Object.entries(reasons)) {
      const field = FIELDS[name]
      if (typeof reason !== 'string' || !reason) continue
      if (field) this.refusals[field] = reason
      else others.push(reason)
    }
    const isBlamed = Object.keys(this.refusals).length > 0
    if (message) this.fault = String(message)
    else if (others.length) this.fault = others.join(' ')
    else if (!isBlamed) this.fault = failureText(failure)
  }
}
