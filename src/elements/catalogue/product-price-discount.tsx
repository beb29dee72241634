/*
 * Shows an option's price with its add-ons and, if the option is discounted, the old price and the
 * saving. The add-ons raise both prices equally, so the saving is worked out from the option
 * alone.
 */
import type { ProductModifier, ProductOptionRecord } from '../../client/records/product'
import { optionParamsHandlerService as texts } from '../../models/option-texts'
import { money } from '../../tools/money'
import { cart } from '../services/cart'

interface PriceDiscountProps {
  option?: ProductOptionRecord | null
  selectedProductModifiers?: ProductModifier[]
  /** Hosts give these two as well; the option says the same. */
  price?: number
  discountPrice?: number
}

/** What an option costs with its add-ons, and what the shopper saves. */
export function ProductPriceDiscount({ option, selectedProductModifiers }: PriceDiscountProps) {
  if (!option) return null
  const price = Number(option.price)
  const before = Number(option.original_price)
  const addOns = cart().calculateModifiersPrice(selectedProductModifiers)
  // A missing original price becomes NaN or 0, and neither counts as a discount. With a price of
  // 15, an original price of 20 and add-ons of 3, it shows 18, the old price 23, and a saving of 5
  // (25%).
  const isDiscounted = price > 0 && before > price
  return (
    <div class="price-discount" translate={false}>
      {texts.isSizeAvailable(option) && <span class="size">{texts.getHumanizedSize(option)}</span>}
      <strong class="pm-primary-alt-color">{option.price != null && money(price + addOns)}</strong>
      {isDiscounted && (
        <>
          <del>{money(before + addOns)}</del>
          <span class="saving">
            {`Save ${money(before - price)} (${Math.round(100 * (1 - price / before))}%)`}
          </span>
        </>
      )}
    </div>
  )
}
