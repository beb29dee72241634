import type { CardFormData } from '../../src/outside/payments/card-nonce'

/** What is typed, by the processor's names of the fields. */
export interface TypedCard extends Pick<CardFormData, 'number' | 'cvv' | 'expirationDate'> {
  postalCode: string
}
export type CardField = keyof TypedCard

const BRANDS: Record<string, string> = { 3: 'amex', 4: 'visa', 5: 'mastercard', 6: 'discover' }

/** A well-known number for trying: the processor takes it, and the store's bank does not. */
const DECLINED = '4000000000000002'

const digitsIn = (text: string) => text.replace(/\D/g, '')

/** Whether a field is right as it stands, or can become so by typing on. */
export function validityOf(field: CardField, text: string) {
  const rule = RULES[field]
  const isValid = rule.whole(text)
  return { isValid, isPotentiallyValid: isValid || rule.begun.test(text) }
}

const RULES: Record<CardField, { begun: RegExp; whole(text: string): boolean }> = {
  number: { begun: /^([3-6][\d ]{0,17})?$/, whole: text => isCardNumber(digitsIn(text)) },
  cvv: { begun: /^\d{0,3}$/, whole: text => /^\d{3,4}$/.test(text) },
  postalCode: { begun: /^\d{0,4}$/, whole: text => /^\d{5}$/.test(text) },
  expirationDate: { begun: /^(0|1|(0[1-9]|1[0-2])( ?\/ ?\d?)?)?$/, whole: isAhead },
}

/** The last digit proves the others. */
function isCardNumber(digits: string): boolean {
  if (!/^[3-6]\d{14,15}$/.test(digits)) return false
  const sum = [...digits].reverse().reduce((sum, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

function isAhead(text: string): boolean {
  const [month, year] = monthOf(text)
  return month >= 1 && month <= 12 && new Date(year, month) > new Date()
}

function monthOf(text: string): [month: number, year: number] {
  const [, month, year] = /^(\d\d) ?\/ ?(?:20)?(\d\d)$/.exec(text) ?? []
  return [Number(month), 2000 + Number(year)]
}

/** The backend's stand-in reads the card from it. */
export function nonceFor({ number, expirationDate }: TypedCard): string {
  const digits = digitsIn(number)
  const [month, year] = monthOf(expirationDate)
  const end = digits === DECLINED ? 'declined' : crypto.randomUUID().slice(0, 8)
  const date = `${String(month).padStart(2, '0')}-${year}`
  return [BRANDS[digits[0] ?? ''], digits.slice(-4), date, end].join('-')
}
