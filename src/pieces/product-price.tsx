import type { ProductOptionRecord } from '../client/records/product'
import type { ProductModel } from '../models/product-model'
import { money } from '../tools/money'

/** What a product costs: from its cheapest option to its dearest, or its only price. */
export function ProductPrice({ product }: { product: ProductModel }) {
  const { priceRange, price, originalPrice } = product
  const range = priceRange && [...new Set([priceRange.lowest, priceRange.highest])]
  return (
    <p class="pm-price" translate={false}>
      {range ? range.map(money).join(' - ') : money(price)}
      {!range && originalPrice !== undefined && (
        <>
          {' '}
          <del>{money(originalPrice)}</del>
        </>
      )}
    </p>
  )
}

/** What one option costs, and what it cost before. */
export function OptionPrice({ option }: { option: ProductOptionRecord }) {
  return (
    <span class="pm-price" translate={false}>
      {money(option.price)}
      {isReduced(option) && (
        <>
          {' '}
          <del>{money(option.original_price)}</del>
        </>
      )}
    </span>
  )
}

export function isReduced({ price, original_price }: ProductOptionRecord): boolean {
  return price != null && Number(original_price) > Number(price)
}
