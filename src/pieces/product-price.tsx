import type { ProductOptionRecord } from '../client/records/product'
import { isReduced } from '../models/option-prices'
import type { ProductModel } from '../models/product-model'
import { formatMoney, formatPrice } from '../tools/money'

/** A product's price. If its options have different prices, the range from the lowest to the highest. */
export function ProductPrice({ product }: { product: ProductModel }) {
  const { priceRange, price, originalPrice } = product
  const range = priceRange && [...new Set([priceRange.lowest, priceRange.highest])]
  return (
    <p class="pm-price" translate={false}>
      {range ? range.map(formatMoney).join(' - ') : formatMoney(price)}
      {!range && originalPrice !== undefined && (
        <>
          {' '}
          <del>{formatMoney(originalPrice)}</del>
        </>
      )}
    </p>
  )
}

/** An option's price, and the former price if it was higher. Empty if the option isn't for sale. */
export function OptionPrice({ option }: { option: ProductOptionRecord }) {
  return (
    <span class="pm-price" translate={false}>
      {formatPrice(option.price)}
      {isReduced(option) && (
        <>
          {' '}
          <del>{formatMoney(option.original_price)}</del>
        </>
      )}
    </span>
  )
}
