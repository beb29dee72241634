import type { CardFormData } from '../../src/outside/payments/card-nonce'

/** The card that the shopper has entered, with the payment processor's field names. */
export interface EnteredCard extends Pick<CardFormData, 'number' | 'cvv' | 'expirationDate'> {
  postalCode: string
}
export type CardField = keyof EnteredCard

const BRANDS: Record<string, string> = { 3: 'amex', 4: 'visa', 5: 'mastercard', 6: 'discover' }

/** A test number that the payment processor accepts and the bank declines. */
const DECLINED_CARD_NUMBER = '4000000000000002'

const digitsIn = (text: string) => text.replace(/\D/g, '')

/** Whether a field's text is valid, and whether further typing can make it valid. */
export function validityOf(field: CardField, text: string) {
  const rule = FIELD_RULES[field]
  const isValid = rule.isValid(text)
  return { isValid, isPotentiallyValid: isValid || rule.beginning.test(text) }
}

const FIELD_RULES: Record<CardField, { beginning: RegExp; isValid(text: string): boolean }> = {
  number: { beginning: /^([3-6][\d ]{0,17})?$/, isValid: text => isCardNumber(digitsIn(text)) },
  cvv: { beginning: /^\d{0,3}$/, isValid: text => /^\d{3,4}$/.test(text) },
  postalCode: { beginning: /^\d{0,4}$/, isValid: text => /^\d{5}$/.test(text) },
  expirationDate: { beginning: /^(0|1|(0[1-9]|1[0-2])( ?\/ ?\d?)?)?$/, isValid: isUnexpiredMonth },
}

/** The last digit of a card number is a checksum of the others. */
function isCardNumber(digits: string): boolean {
  if (!/^[3-6]\d{14,15}$/.test(digits)) return false
  const sum = [...digits].reverse().reduce((sum, digit, index) => {
    const value = Number(digit) * (index % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

function isUnexpiredMonth(text: string): boolean {
  const [month, year] = monthOf(text)
  return month >= 1 && month <= 12 && new Date(year, month) > new Date()
}

function monthOf(text: string): [month: number, year: number] {
  const [, month, year] = /^(\d\d) ?\/ ?(?:20)?(\d\d)$/.exec(text) ?? []
  return [Number(month), 2000 + Number(year)]
}

/**
 * A nonce such as "visa-4242-12-2031-…". The stand-in for the backend reads the card's type, last digits
 * and month from it.
 */
export function nonceFor({ number, expirationDate }: EnteredCard): string {
  const digits = digitsIn(number)
  const [month, year] = monthOf(expirationDate)
  const suffix = digits === DECLINED_CARD_NUMBER ? 'declined' : crypto.randomUUID().slice(0, 8)
  const date = `${String(month).padStart(2, '0')}-${year}`
  return [BRANDS[digits[0] ?? ''], digits.slice(-4), date, suffix].join('-')
}
