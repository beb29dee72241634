import type { ProductModifier, ProductOptionRecord } from '../../client/records/product'
import { isReduced } from '../../models/option-prices'
import { optionParamsHandlerService as texts } from '../../models/option-texts'
import { formatMoney } from '../../tools/money'
import { cart } from '../services/cart'

interface OptionPriceProps {
  option?: ProductOptionRecord | null
  /** The chosen add-ons, like an engraving. */
  selectedProductModifiers?: ProductModifier[]
  /** Ignored, though pages set it: the price comes from `option`. */
  price?: number
  /** Ignored, though pages set it. */
  discountPrice?: number
}

/** An option's price with its add-ons, and how much the shopper saves. No price if the option isn't for sale. */
export function OptionPrice({ option, selectedProductModifiers }: OptionPriceProps) {
  if (!option) return null
  const price = Number(option.price)
  const originalPrice = Number(option.original_price)
  const addOns = cart().calculateModifiersPrice(selectedProductModifiers)
  return (
    <div class="price-discount" translate={false}>
      {texts.isSizeAvailable(option) && <span class="size">{texts.getHumanizedSize(option)}</span>}
      <strong class="pm-primary-alt-color">{price > 0 && formatMoney(price + addOns)}</strong>
      {isReduced(option) && (
        <>
          <del>{formatMoney(originalPrice + addOns)}</del>
          <span class="saving">
            {`Save ${formatMoney(originalPrice - price)} (${Math.round(100 * (1 - price / originalPrice))}%)`}
          </span>
        </>
      )}
    </div>
  )
}
