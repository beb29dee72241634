import type { ProductOptionRecord } from '../client/records/product'
import { isZero } from '../tools/is-zero'
import { formatMoney } from '../tools/money'

type Option = ProductOptionRecord | null | undefined

/** The price 0 means that the store doesn't sell the option online. An option without a price may be for sale. */
export function isOptionForSale(option: Option): boolean {
  return !isZero(option?.price)
}

/** An option's price as shoppers read it: "$12.50". Empty if the option isn't for sale. */
export function optionPriceText(option: Option): string {
  return isOptionForSale(option) ? formatMoney(option?.price) : ''
}

/** Whether the option is for sale, and was more expensive before. */
export function isReduced({ price, original_price }: ProductOptionRecord): boolean {
  return Number(price) > 0 && Number(original_price) > Number(price)
}

/** The lowest and the highest price of those options that are for sale. */
export function getPriceRange(options: readonly ProductOptionRecord[]) {
  const prices = options.map(({ price }) => Number(price)).filter(price => price > 0)
  return prices.length ? { lowest: Math.min(...prices), highest: Math.max(...prices) } : undefined
}
