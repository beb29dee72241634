import type { ProductOptionRecord } from '../client/records/product'
import { isReduced } from '../models/option-prices'
import type { ProductModel } from '../models/product-model'
import { isZero } from '../tools/is-zero'
import { formatMoney, formatPrice, moneyRange } from '../tools/money'

/**
 * A product's price. If its options have different prices, the range from the lowest to the highest. Nothing if the
 * chosen option isn't for sale.
 */
export function ProductPrice({ product }: { product: ProductModel }) {
  const { priceRange, price, originalPrice } = product
  if (isZero(price)) return null
  return (
    <p class="pm-price" translate={false}>
      {priceRange ? moneyRange(priceRange.lowest, priceRange.highest) : formatMoney(price)}
      {!priceRange && originalPrice !== undefined && (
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
