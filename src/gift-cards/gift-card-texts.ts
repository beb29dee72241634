import type { GiftCardRecord } from '../client/records/gift-card'
import { formatMoney, moneyRange } from '../tools/money'

/** The price of a gift card. If the shopper may choose the price, its limits: "$25.00 - $500.00". */
export function giftCardPriceText(card: GiftCardRecord): string {
  return card.price == null ? priceLimitsText(card) : formatMoney(card.price)
}

export function priceLimitsText({ min_price, max_price }: GiftCardRecord): string {
  return moneyRange(min_price, max_price)
}
