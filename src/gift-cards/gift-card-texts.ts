import type { GiftCardRecord } from '../client/records/gift-card'
import { money } from '../tools/money'

/** What it costs: one price, or any between two. */
export function priceOf({ price, min_price, max_price }: GiftCardRecord): string {
  return price == null ? `${money(min_price)} - ${money(max_price)}` : money(price)
}
