import type { Cart } from '../../models/cart'

/** A cart of another offer type has the same products; what was said about them goes along, too. */
export function copyOrderDetails(from: Cart, to: Cart) {
  const { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData } = from
  const { order_note, attach_note, noted_address } = from
  Object.assign(to, { is_a_gift, gift_name, gift_phone_number, gift_note, giftCardData })
  Object.assign(to, { order_note, attach_note, noted_address })
}
