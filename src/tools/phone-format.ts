import { toText } from './to-text'

const US_PHONE_PATTERN = /^\+?(1)?[.\- ]*\(?(\d{3})\)?[.\- ]*(\d{3})[.\- )]*(\d{4})$/

/**
 * Writes a US phone number as "(201) 555-0123", or as "1 (201) 555-0123" if it has the country code. With
 * `numbersOnly` the result has only the digits, for a link. Any other text is returned unchanged, and for an
 * empty text the result is "missing".
 */
export function phoneFormat(phone: unknown, numbersOnly = false): string {
  const format = numbersOnly ? '$1$2$3$4' : '$1 ($2) $3-$4'
  return toText(phone).replace(US_PHONE_PATTERN, format).trim() || 'missing'
}

/** Hides a phone number except for its end: "XXX-XXX-0123". */
export function censoredPhone(phone: unknown): string {
  const digits = toText(phone).slice(-4)
  return (digits && `XXX-XXX-${digits}`) || 'your phone'
}
