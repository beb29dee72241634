/**
 * A brand of cards, like Visa. The brand decides how a card's number is written, and how many digits the
 * security code has.
 */
interface CardBrand {
  name: string
  prefixPattern: RegExp
  /** Digits in each group: [4, 6, 5] for "3782 822463 10005". */
  groupLengths: readonly number[]
  cvvLength: number
}

const GROUPS_OF_FOUR = [4, 4, 4, 4]

const BRANDS: readonly CardBrand[] = [
  { name: 'American Express', prefixPattern: /^3[47]/, groupLengths: [4, 6, 5], cvvLength: 4 },
  {
    name: 'Diners Club',
    prefixPattern: /^3(0[0-5]|[689])/,
    groupLengths: [4, 6, 4],
    cvvLength: 3,
  },
  { name: 'JCB', prefixPattern: /^35/, groupLengths: GROUPS_OF_FOUR, cvvLength: 3 },
  { name: 'Visa', prefixPattern: /^4/, groupLengths: GROUPS_OF_FOUR, cvvLength: 3 },
  {
    name: 'Mastercard',
    prefixPattern: /^(5[1-5]|222[1-9]|22[3-9]|2[3-6]|27[01]|2720)/,
    groupLengths: GROUPS_OF_FOUR,
    cvvLength: 3,
  },
  {
    name: 'Discover',
    prefixPattern: /^(6011|64[4-9]|65)/,
    groupLengths: GROUPS_OF_FOUR,
    cvvLength: 3,
  },
  { name: 'UnionPay', prefixPattern: /^62/, groupLengths: GROUPS_OF_FOUR, cvvLength: 3 },
  { name: 'Maestro', prefixPattern: /^(5[06-9]|6)/, groupLengths: GROUPS_OF_FOUR, cvvLength: 3 },
]

function digitsIn(text: string): string {
  return text.replace(/\D/g, '')
}

function brandOf(number: string): CardBrand | undefined {
  const digits = digitsIn(number)
  return BRANDS.find(({ prefixPattern }) => prefixPattern.test(digits))
}

/** Formats a number as it stands on the card: "4242 4242 4242 4242", "3782 822463 10005". */
export function formatCardNumber(typed: string): string {
  const digits = digitsIn(typed)
  const groups: string[] = []
  let start = 0
  for (const length of brandOf(digits)?.groupLengths ?? GROUPS_OF_FOUR) {
    groups.push(digits.slice(start, start + length))
    start += length
  }
  return groups.filter(Boolean).join(' ')
}

export function isCardNumber(number: string): boolean {
  const digits = digitsIn(number)
  const length = brandOf(digits)?.groupLengths.reduce((sum, group) => sum + group, 0)
  return digits.length === length && hasValidChecksum(digits)
}

/** The last digit is a checksum (Luhn), which finds most typing errors. */
function hasValidChecksum(digits: string): boolean {
  const sum = [...digits].reverse().reduce((sum, digit, index) => {
    const value = Number(digit) * (index % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

export function isSecurityCode(code: string, number: string): boolean {
  const length = brandOf(number)?.cvvLength
  return length ? code.length === length && /^\d+$/.test(code) : /^\d{3,4}$/.test(code)
}

/** Formats an expiry date as "03/27", whether "3/27", "0327" or "03 / 2027" was typed or filled in. */
export function formatExpiry(typed: string): string {
  const [, month = '', year = ''] = /^\D*(\d?\d?)\D*(\d*)/.exec(padMonth(typed)) ?? []
  // "2027" becomes "27". An unfinished year like "202" keeps its three digits, so that the shopper can type
  // the fourth.
  const shortYear = year.replace(/^20(\d\d).*/, '$1').slice(0, year.startsWith('20') ? 3 : 2)
  return shortYear ? `${month}/${shortYear}` : month
}

/**
 * Adds the missing zero to a month: "3" becomes "03", and "1/" becomes "01/". A "1" alone stays, because the
 * shopper may go on to type "12".
 */
function padMonth(typed: string) {
  return typed.replace(/^\D*([2-9]|\d(?=\D))/, '0$1')
}

/** A card is valid until the end of its month. */
export function isNotExpired(expiry: string, now = new Date()): boolean {
  const [, month, year] = /^(\d\d)\/(\d\d)$/.exec(expiry) ?? []
  if (!month || Number(month) < 1 || Number(month) > 12) return false
  return new Date(2000 + Number(year), Number(month)) > now
}
