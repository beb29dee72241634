/*
 * Turns a gift card and the shopper's entries into an order item.
 */
import type { GiftCardRecord } from '../client/records/gift-card'
import type { OrderItemRecord } from '../client/records/item-order'
import { formatMoney, toCents } from '../tools/money'
import type { GiftDetails } from './gift-card-details'

export function giftCardOrderItem(card: GiftCardRecord, details: GiftDetails): OrderItemRecord {
  const { amount, to, email, notes } = details
  // Stays undefined for a card without a maximum, whatever was typed. Otherwise the amount is
  // rounded by way of cents: "1250.5" becomes 125050 and then 1250.5.
  const chosen = card.max_price == null ? undefined : toCents(amount) / 100
  return {
    item_type: 'gift_card',
    item_id: card.id,
    item_description: `${formatMoney(card.credit ?? chosen ?? card.price)} Online Gift Card`.trim(),
    item_quantity: 1,
    item_price: chosen,
    item_metadata: { to: to || null, email: email || null, notes: notes || null },
  }
}
