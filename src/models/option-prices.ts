import type { ProductOptionRecord } from '../client/records/product'

/** Whether the option is for sale, and was more expensive before. */
export function isReduced({ price, original_price }: ProductOptionRecord): boolean {
  return Number(price) > 0 && Number(original_price) > Number(price)
}

/** The lowest and the highest price of those options that are for sale. */
export function getPriceRange(options: readonly ProductOptionRecord[]) {
  const prices = options.map(({ price }) => Number(price)).filter(price => price > 0)
  return prices.length ? { lowest: Math.min(...prices), highest: Math.max(...prices) } : undefined
}
