import { textOf } from './text-of'

const US_PHONE = /^\+?(1)?[.\- ]*\(?(\d{3})\)?[.\- ]*(\d{3})[.\- )]*(\d{4})$/

/** Writes a US phone number as "(201) 555-0123", or only its digits for a link. Other texts stay. */
export function phoneFormat(phone: unknown, numbersOnly = false): string {
  const format = numbersOnly ? '$1$2$3$4' : '$1 ($2) $3-$4'
  return textOf(phone).replace(US_PHONE, format).trim() || 'missing'
}

/** Only the end of a phone number, by which the shopper recognises the phone that a code was sent to. */
export function censoredPhone(phone: unknown): string {
  const digits = textOf(phone).slice(-4)
  return (digits && `XXX-XXX-${digits}`) || 'your phone'
}
