import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, quantityIn } from '../../models/cart-sender'

/**
 * The shopper who has signed out on this site, and what was in the cart then. These bottles stay in the cart,
 * but another shopper who signs in gets only what was put in later.
 *
 * An example: June signs out with 2 bottles in the cart, and a guest adds 3. If Ada signs in now, Ada's cart
 * has these 3. If June signs in again, June's cart has all 5.
 *
 * Browsers store this record, so its fields must not be renamed.
 */
export interface SignedOutShopper {
  /** The id of the shopper who has signed out. */
  whose: string
  /** How many bottles of each option belong to the shopper who has signed out. */
  units: CartQuantities
}

/** The lines that stay in the cart when the shopper with this id signs in. */
export function linesForNextShopper(
  shopperId: string,
  lines: CartItem[],
  signedOut?: SignedOutShopper,
): CartItem[] {
  if (!signedOut || signedOut.whose === shopperId) return lines
  return linesWithout(lines, signedOut.units)
}

/** Returns what stays of these lines without these quantities. */
export const linesWithout = (lines: CartItem[], removed: CartQuantities): CartItem[] =>
  lines.flatMap(line => {
    const quantity = line.quantity - quantityIn(removed, line.option.option_id)
    return quantity > 0 ? { ...line, quantity } : []
  })

/**
 * To be called after bottles were taken out of the cart: they no longer belong to the shopper who has signed
 * out. If a guest puts them in again, they belong to the guest.
 */
export function limitUnitsToCart(
  { units }: SignedOutShopper,
  quantityInCart: (optionId: string) => number,
) {
  for (const line of units) line.quantity = Math.min(line.quantity, quantityInCart(line.option_id))
}
