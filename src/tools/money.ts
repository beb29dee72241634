import { isZero } from './is-zero'

type Amount = number | string | null | undefined

/**
 * An amount for shoppers to read: "$1,234.50". Empty if the amount is missing or not a number. The
 * browser's own formatter (`Intl`) isn't used, because its first use is slow.
 */
export function formatMoney(amount: Amount): string {
  if (amount == null || amount === '' || Number.isNaN(Number(amount))) return ''
  const text = toBackendAmount(amount).replace(/\B(?=(\d{3})+\.)/g, ',')
  return text.replace(/^-?/, '$&$$')
}

/** The price of a product's option. Empty for the price 0, which means that the option isn't for sale. */
export function formatPrice(price: Amount): string {
  return isZero(price) ? '' : formatMoney(price)
}

/** "$12.00 - $32.99", or "$12.00" if both amounts are the same. A missing amount is left out. */
export function moneyRange(lowest: Amount, highest: Amount, format = formatMoney): string {
  const texts = new Set([format(lowest), format(highest)])
  return [...texts].filter(Boolean).join(' - ')
}

/** An amount within a sentence, where whole dollars need no cents: "$5", but "$7.50". */
export function shortMoney(amount: Amount): string {
  return formatMoney(amount).replace(/\.00$/, '')
}

/** "1,234.50", for views that draw the "$" as an element of its own. No view does so now. */
export function priceInt(amount: Amount): string {
  return formatMoney(amount).replace('$', '')
}

/** An amount as the backend expects it in an order: "1234.50". */
export function toBackendAmount(amount: Amount): string {
  return (toCents(amount) / 100).toFixed(2)
}

/**
 * An amount in cents, with half a cent rounded up: 1.005 is 101. JavaScript stores 1.005 as a little less,
 * which would round down, so the number is first rounded to the 15 digits that are exact.
 */
export function toCents(amount: Amount): number {
  const cents = Number((Number(amount) * 100).toPrecision(15))
  return Math.sign(cents) * Math.round(Math.abs(cents)) + 0
}
