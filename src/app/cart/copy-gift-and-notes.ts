import type { Cart } from '../../models/cart'

/**
 * Copies gift details and notes into the cart that takes the place of `from` when the offer type changes, for
 * example from delivery to pick-up.
 */
export function copyGiftAndNotes(from: Cart, to: Cart) {
  const { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData } = from
  const { order_note, attach_note, copied_address_note } = from
  Object.assign(to, { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData })
  Object.assign(to, { order_note, attach_note, copied_address_note })
}
