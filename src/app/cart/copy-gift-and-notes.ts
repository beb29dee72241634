import type { Cart } from '../../models/cart'

/**
 * A change of the offer type, for example from delivery to pick-up, replaces the cart by a new one. This
 * function copies the gift details and notes into the new cart.
 */
export function copyGiftAndNotes(from: Cart, to: Cart) {
  const { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData } = from
  const { order_note, attach_note, copied_address_note } = from
  Object.assign(to, { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData })
  Object.assign(to, { order_note, attach_note, copied_address_note })
}
