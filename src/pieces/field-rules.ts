/** A regular expression for phone numbers: ten digits in groups of 3, 3 and 4, perhaps after a 1. */
export const US_PHONE_PATTERN = '1?[-. ]?(\\d{3})[-. ]?(\\d{3})[-. ]?(\\d{4})'

/** The ten digits of a phone number, or undefined if the text isn't a phone number. */
export function phoneDigits(text: string): string | undefined {
  return new RegExp(`^${US_PHONE_PATTERN}$`).exec(normalizePhone(text))?.slice(1).join('')
}

/**
 * A regular expression for a first and a last name. It allows blanks at both ends, because phones add a blank
 * after a suggested word.
 */
export const FULL_NAME_PATTERN = '\\s*\\S+(\\s+\\S+)+\\s*'

const PHONE_PARTS = /^\s*(?:\+?1[-. ]*)?\(?(\d{3})\)?[-. ]*(\d{3})[-. ]*(\d{4})\s*$/

/** Turns "+1 (401) 555-0164", as phones fill it in, into "401 555 0164". Other texts stay as typed. */
export function normalizePhone(text: string): string {
  return /[+(]/.test(text) ? text.replace(PHONE_PARTS, '$1 $2 $3') : text
}

/** Removes blanks and hyphens from a sign-in code that the shopper has copied from a text message: "482 13". */
export function normalizeTextedCode(text: string): string {
  return text.replace(/[\s-]/g, '')
}
