/** What a card's number tells of it: how it is written on the card, and how long its code is. */
interface CardBrand {
  name: string
  begins: RegExp
  /** Digits to a group. */
  groups: readonly number[]
  code: number
}

const FOURS = [4, 4, 4, 4]

const BRANDS: readonly CardBrand[] = [
  { name: 'American Express', begins: /^3[47]/, groups: [4, 6, 5], code: 4 },
  { name: 'Diners Club', begins: /^3(0[0-5]|[689])/, groups: [4, 6, 4], code: 3 },
  { name: 'JCB', begins: /^35/, groups: FOURS, code: 3 },
  { name: 'Visa', begins: /^4/, groups: FOURS, code: 3 },
  {
    name: 'Mastercard',
    begins: /^(5[1-5]|222[1-9]|22[3-9]|2[3-6]|27[01]|2720)/,
    groups: FOURS,
    code: 3,
  },
  { name: 'Discover', begins: /^(6011|64[4-9]|65)/, groups: FOURS, code: 3 },
  { name: 'UnionPay', begins: /^62/, groups: FOURS, code: 3 },
  { name: 'Maestro', begins: /^(5[06-9]|6)/, groups: FOURS, code: 3 },
]

function digitsIn(text: string): string {
  return text.replace(/\D/g, '')
}

function brandOf(number: string): CardBrand | undefined {
  const digits = digitsIn(number)
  return BRANDS.find(({ begins }) => begins.test(digits))
}

/** A number as it stands on the card: "4242 4242 4242 4242", "3782 822463 10005". */
export function formatCardNumber(typed: string): string {
  const digits = digitsIn(typed)
  const written: string[] = []
  let from = 0
  for (const length of brandOf(digits)?.groups ?? FOURS) {
    written.push(digits.slice(from, from + length))
    from += length
  }
  return written.filter(Boolean).join(' ')
}

export function isCardNumber(number: string): boolean {
  const digits = digitsIn(number)
  const length = brandOf(digits)?.groups.reduce((sum, group) => sum + group, 0)
  return digits.length === length && isProven(digits)
}

/** The last digit proves the others: most slips of a finger are found without a question. */
function isProven(digits: string): boolean {
  const sum = [...digits].reverse().reduce((sum, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    return sum + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

export function isSecurityCode(code: string, number: string): boolean {
  const length = brandOf(number)?.code
  return length ? code.length === length && /^\d+$/.test(code) : /^\d{3,4}$/.test(code)
}

/** "03/27", of whatever is typed or filled in: "3/27", "0327", "03 / 2027". */
export function formatExpiry(typed: string): string {
  const [, month = '', year = ''] = /^\D*(\d?\d?)\D*(\d*)/.exec(padded(typed)) ?? []
  // Who begins with "20" goes on to write the year in full.
  const short = year.replace(/^20(\d\d).*/, '$1').slice(0, year.startsWith('20') ? 3 : 2)
  return short ? `${month}/${short}` : month
}

/** No month begins with a digit above 1, and a slash ends the month. */
function padded(typed: string) {
  return typed.replace(/^\D*([2-9]|\d(?=\D))/, '0$1')
}

/** A card is good until its month is over. */
export function isNotExpired(expiry: string, now = new Date()): boolean {
  const [, month, year] = /^(\d\d)\/(\d\d)$/.exec(expiry) ?? []
  if (!month || Number(month) < 1 || Number(month) > 12) return false
  return new Date(2000 + Number(year), Number(month)) > now
}
