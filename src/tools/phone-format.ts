import { isBlank } from './is-blank'

const US_PHONE = /^\+?(1)?[.\- ]*\(?(\d{3})\)?[.\- ]*(\d{3})[.\- )]*(\d{4})$/

/** A US number as people write it, or only its digits for a call link; others stay as they are. */
export function phoneFormat(phone?: string | null, numbersOnly = false): string {
  if (isBlank(phone)) return 'missing'
  return phone!.replace(US_PHONE, numbersOnly ? '$1$2$3$4' : '$1 ($2) $3-$4').trim()
}

/** Tells a shopper to which phone a code went, and nobody else the number. */
export function censoredPhone(phone?: string | null): string {
  return phone ? `XXX-XXX-${phone.slice(-4)}` : 'your phone'
}
