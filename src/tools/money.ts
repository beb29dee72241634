type Amount = number | string | null | undefined

/**
 * An amount as the shopper reads it: "$1,234.50". One that is missing, or is no number, shows as nothing.
 * The browser's own formatter would keep each page waiting for its tables of all languages.
 */
export function money(amount: Amount): string {
  if (amount == null || amount === '' || Number.isNaN(Number(amount))) return ''
  const text = amountText(amount).replace(/\B(?=(\d{3})+\.)/g, ',')
  return text.replace(/^-?/, '$&$$')
}

/** The same without its "$", for a price beside a sign of its own. */
export function priceInt(amount: Amount): string {
  return money(amount).replace('$', '')
}

/** An amount as orders carry it: "1234.50". */
export function amountText(amount: Amount): string {
  return (toCents(amount) / 100).toFixed(2)
}

/**
 * Whole cents, half a one counting up. In binary 1.005 is a little less than it says; 15 digits are
 * what a number holds for certain, and bring the half back.
 */
export function toCents(amount: Amount): number {
  const cents = Number((Number(amount) * 100).toPrecision(15))
  return Math.sign(cents) * Math.round(Math.abs(cents)) + 0
}
