import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, quantityIn } from '../../models/cart-posts'
import { sameId } from '../../tools/same-id'

/**
 * Who has signed out, and what was in the cart by then. It stays there, and is hers alone: whoever signs
 * in next takes along only what has been put in since.
 */
export interface FormerShopper {
  whose: string
  units: CartQuantities
}

/** What somebody takes along who signs in. */
export function linesWithoutFormer(
  shopperId: string,
  lines: CartItem[],
  former?: FormerShopper,
): CartItem[] {
  if (!former || former.whose === shopperId) return lines
  return lines.flatMap(line => {
    const quantity = line.quantity - quantityIn(former.units, line.option.option_id)
    return quantity > 0 ? { ...line, quantity } : []
  })
}

/** What is taken out, and put in again, is no longer hers. */
export function limitFormerQuantities(
  { units }: FormerShopper,
  most: (optionId: string) => number,
) {
  for (const line of units) line.quantity = Math.min(line.quantity, most(line.option_id))
}

/** What of one bottle is hers, as the tab knows it in which that has changed. */
export function replaceFormerLine(
  optionId: string,
  told?: FormerShopper,
  former = told,
): FormerShopper | undefined {
  const isOther = ({ option_id }: CartQuantities[number]) => !sameId(option_id, optionId)
  const units = told?.units.filter(line => !isOther(line)) ?? []
  return former && { ...former, units: [...former.units.filter(isOther), ...units] }
}
