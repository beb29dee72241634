import type { RemoteCartItem } from '../../client/records/cart'
import type { ProductOptionRecord } from '../../client/records/product'
import { findChosenAddOns } from '../../models/chosen-add-ons'
import { isZero } from '../../tools/is-zero'
import { sameId } from '../../tools/same-id'
import { sumAmounts } from '../../tools/sum-amounts'

interface LineAtStore {
  line: RemoteCartItem
  /** The ordered size or vintage. Undefined if the store doesn't have enough bottles, or doesn't sell it online. */
  availableOption?: ProductOptionRecord
}

/**
 * Finds out which lines of a cart a store has in stock, and what these lines cost there. `items` is the cart
 * as the backend has returned it for this store.
 */
export function getCartAvailability(items: readonly RemoteCartItem[]) {
  const lines = items.map(
    (line): LineAtStore => ({ line, availableOption: findAvailableOption(line) }),
  )
  const availableLines = lines.filter(({ availableOption }) => availableOption)
  return {
    lines,
    availableCount: availableLines.length,
    total: sumAmounts(
      availableLines.map(
        ({ line, availableOption }) => unitPrice(line, availableOption!) * line.quantity,
      ),
    ),
  }
}

function findAvailableOption(line: RemoteCartItem) {
  if (line.out_of_stock || line.partially_in_stock) return undefined
  const options = line.product?.merchants?.[0]?.product_options
  return options?.find(option => sameId(option.option_id, line.option_id) && !isZero(option.price))
}

/** What one unit costs at the store, with the chosen add-ons that the store has, too. */
function unitPrice({ product_modifiers }: RemoteCartItem, option: ProductOptionRecord): number {
  const addOns = findChosenAddOns(option, product_modifiers)
  return sumAmounts([option.price, ...addOns.map(({ fee }) => fee)])
}
