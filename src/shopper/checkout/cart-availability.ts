import type { RemoteCartItem } from '../../client/records/cart'
import type { ProductModifier, ProductOptionRecord } from '../../client/records/product'
import { findChosenAddOns } from '../../models/chosen-add-ons'
import { isZero } from '../../tools/is-zero'
import { sameId } from '../../tools/same-id'
import { sumAmounts } from '../../tools/sum-amounts'

interface LineAtStore {
  line: RemoteCartItem
  /** The ordered size or vintage. Undefined if the store doesn't have enough bottles, or doesn't sell it online. */
  availableOption?: ProductOptionRecord
  /** The chosen add-ons that the store has, too, with its own fees. */
  addOns: readonly ProductModifier[]
}

/**
 * Finds out which lines of a cart a store has in stock, and what these lines cost there. `items` is the cart
 * as the backend has returned it for this store.
 */
export function getCartAvailability(items: readonly RemoteCartItem[]) {
  const lines = items.map((line): LineAtStore => {
    const availableOption = findAvailableOption(line)
    const addOns = availableOption ? findChosenAddOns(availableOption, line.product_modifiers) : []
    return { line, availableOption, addOns }
  })
  const availableLines = lines.filter(({ availableOption }) => availableOption)
  return {
    lines,
    availableCount: availableLines.length,
    total: sumAmounts(
      availableLines.map(
        ({ line, availableOption, addOns }) =>
          sumAmounts([availableOption?.price, ...addOns.map(({ fee }) => fee)]) * line.quantity,
      ),
    ),
  }
}

function findAvailableOption(line: RemoteCartItem) {
  if (line.out_of_stock || line.partially_in_stock) return undefined
  const options = line.product?.merchants?.[0]?.product_options
  return options?.find(option => sameId(option.option_id, line.option_id) && !isZero(option.price))
}
