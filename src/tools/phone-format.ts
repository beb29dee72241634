import { textOf } from './text-of'

const US_PHONE = /^\+?(1)?[.\- ]*\(?(\d{3})\)?[.\- ]*(\d{3})[.\- )]*(\d{4})$/

/** A US number as people write it, or only its digits for a call link; others stay as they are. */
export function phoneFormat(phone: unknown, numbersOnly = false): string {
  const format = numbersOnly ? '$1$2$3$4' : '$1 ($2) $3-$4'
  return textOf(phone).replace(US_PHONE, format).trim() || 'missing'
}

/** Tells a shopper to which phone a code went, and nobody else the number. */
export function censoredPhone(phone: unknown): string {
  const digits = textOf(phone).slice(-4)
  return (digits && `XXX-XXX-${digits}`) || 'your phone'
}
