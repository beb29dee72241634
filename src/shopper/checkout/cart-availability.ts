import type { RemoteCartItem } from '../../client/records/cart'
import type { ProductOptionRecord } from '../../client/records/product'
import { sameId } from '../../tools/same-id'
import { sumAmounts } from '../../tools/sum-amounts'

interface LineAtStore {
  line: RemoteCartItem
  /** What would be bought there; nothing when the store has too little of it. */
  option?: ProductOptionRecord
}

/** What of a cart a store has, and what that would cost. */
export function cartAvailability(items: readonly RemoteCartItem[]) {
  const lines = items.map((line): LineAtStore => ({ line, option: optionOf(line) }))
  const available = lines.filter(({ option }) => option)
  return {
    lines,
    available: available.length,
    total: sumAmounts(available.map(({ line, option }) => (option!.price ?? 0) * line.quantity)),
  }
}

function optionOf(line: RemoteCartItem) {
  if (line.out_of_stock || line.partially_in_stock) return undefined
  const options = line.product?.merchants?.[0]?.product_options
  return options?.find(({ option_id }) => sameId(option_id, line.option_id))
}
