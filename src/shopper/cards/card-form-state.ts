import { failureText } from '../../client/failure-text'
import type { CardFormData } from '../../outside/payments/card-nonce'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import { formatCardNumber } from './card-brand'

/** A card as the phone's camera has read it. Unreadable fields are missing. */
export type ScannedCard = Partial<
  Record<'number' | 'month' | 'year' | 'cvv' | 'zipcode' | 'name', string | number | null>
>

type CardField = keyof CardFormData

/** The payment processor's errors have their own names for the form's fields. */
const FIELD_BY_NAME_IN_ERROR: Record<string, CardField> = {
  number: 'number',
  cvv: 'cvv',
  postalCode: 'zipcode',
  expirationDate: 'expirationDate',
  expirationMonth: 'expirationDate',
  expirationYear: 'expirationDate',
  cardholderName: 'cardholderName',
}

/**
 * State of the form for a new card. The card's data is passed only to the function that saves it,
 * and not kept after the form has closed.
 */
export class CardFormState {
  readonly card: CardFormData
  /** Editing a field removes its error. */
  readonly fieldErrors: Partial<CardFormData> = {}
  /** An error that belongs to no single field. */
  formError = ''
  isSaving = false

  constructor(cardholderName = '') {
    this.card = { cardholderName, number: '', expirationDate: '', cvv: '', zipcode: '' }
  }

  setField(field: CardField, text: string) {
    this.card[field] = text
    delete this.fieldErrors[field]
  }

  fillFromScan({ number, month, year, cvv, zipcode, name }: ScannedCard) {
    const expirationDate =
      month && year && `${String(month).padStart(2, '0')}/${String(year).slice(-2)}`
    const scannedFields = {
      number: formatCardNumber(String(number ?? '')),
      expirationDate,
      cvv,
      zipcode,
      cardholderName: name,
    }
    for (const [field, text] of Object.entries(scannedFields))
      if (text) this.setField(field as CardField, String(text))
  }

  /** Returns whether the card was saved. If not, `fieldErrors` and `formError` say why. */
  readonly save = joinRepeatedCalls(async (saveCard: (card: CardFormData) => Promise<unknown>) => {
    for (const field of Object.keys(this.fieldErrors)) delete this.fieldErrors[field as CardField]
    this.formError = ''
    this.isSaving = true
    try {
      await saveCard({ ...this.card })
      return true
    } catch (failure) {
      this.setErrors(failure)
      return false
    } finally {
      this.isSaving = false
    }
  })

  private setErrors(failure: unknown) {
    const { message, ...reasons } = Object(failure) as Record<string, unknown>
    const otherReasons: string[] = []
    for (const [name, reason] of Object.entries(reasons)) {
      const field = FIELD_BY_NAME_IN_ERROR[name]
      if (typeof reason !== 'string' || !reason) continue
      if (field) this.fieldErrors[field] = reason
      else otherReasons.push(reason)
    }
    const hasFieldErrors = Object.keys(this.fieldErrors).length > 0
    if (message) this.formError = String(message)
    else if (otherReasons.length) this.formError = otherReasons.join(' ')
    else if (!hasFieldErrors) this.formError = failureText(failure)
  }
}
