import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, quantityIn } from '../../models/cart-sender'
import { sameId } from '../../tools/same-id'

/**
 * The shopper who has signed out on this site, and what was in the cart then. These bottles stay in the cart,
 * but still belong to the shopper who has signed out: another shopper who signs in gets only what was put in
 * later.
 *
 * An example: June signs out with 2 bottles in the cart, and a guest adds 3. If Ada signs in now, Ada's cart
 * has these 3. If June signs in again, June's cart has all 5.
 *
 * Browsers store this record, so its names stay.
 */
export interface SignedOutShopper {
  /** The id of the shopper who has signed out. */
  whose: string
  /** How many bottles of each option belong to that shopper. */
  units: CartQuantities
}

/** The lines that stay in the cart when the shopper with this id signs in. */
export function linesForNextShopper(
  shopperId: string,
  lines: CartItem[],
  former?: SignedOutShopper,
): CartItem[] {
  if (!former || former.whose === shopperId) return lines
  return lines.flatMap(line => {
    const quantity = line.quantity - quantityIn(former.units, line.option.option_id)
    return quantity > 0 ? { ...line, quantity } : []
  })
}

/**
 * Lowers the former shopper's quantities to what the cart still has. If bottles are taken out and put in
 * again, they no longer belong to the former shopper.
 */
export function forgetRemovedBottles(
  { units }: SignedOutShopper,
  quantityInCart: (optionId: string) => number,
) {
  for (const line of units) line.quantity = Math.min(line.quantity, quantityInCart(line.option_id))
}

/**
 * Another tab has changed the quantity of one option, and tells in `received` how many of these bottles
 * belong to the former shopper. Returns `former`, this tab's own record, with that number. Without an own
 * record, `received` is used.
 */
export function mergeFromOtherTab(
  optionId: string,
  received?: SignedOutShopper,
  former = received,
): SignedOutShopper | undefined {
  const isOtherOption = ({ option_id }: CartQuantities[number]) => !sameId(option_id, optionId)
  const units = received?.units.filter(line => !isOtherOption(line)) ?? []
  return former && { ...former, units: [...former.units.filter(isOtherOption), ...units] }
}
