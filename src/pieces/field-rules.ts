/** Ten digits in groups of 3, 3 and 4, as the backend takes them, with or without a leading 1. */
export const US_PHONE = '1?[-. ]?(\\d{3})[-. ]?(\\d{3})[-. ]?(\\d{4})'

/** The ten digits of a number; nothing when it is none. */
export function phoneDigits(text: string): string | undefined {
  return new RegExp(`^${US_PHONE}$`).exec(normalizePhone(text))?.slice(1).join('')
}

/** First and last name, perhaps with the blank that phones put after a word. */
export const FULL_NAME = '\\s*\\S+(\\s+\\S+)+\\s*'

const WRITTEN_OUT = /^\s*(?:\+?1[-. ]*)?\(?(\d{3})\)?[-. ]*(\d{3})[-. ]*(\d{4})\s*$/

/** Phones fill in "+1 (401) 555-0164", which is right but for its signs. Others stay as typed. */
export function normalizePhone(text: string): string {
  return /[+(]/.test(text) ? text.replace(WRITTEN_OUT, '$1 $2 $3') : text
}

/** A code from a text message, which may say "482 13". */
export function normalizeCode(text: string): string {
  return text.replace(/[\s-]/g, '')
}
