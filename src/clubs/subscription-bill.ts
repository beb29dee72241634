import type { PriceDescriptor } from '../client/records/order'
import type { ClubModel } from '../models/club-model'
import type { ClubWish } from '../models/purchase/club-counter'
import { clubSums, price } from '../models/purchase/club-prices'

/** What a member pays each cycle, line by line. */
export function subscriptionBill(club: ClubModel, wish: ClubWish): PriceDescriptor[] {
  const { bringing, tax, total } = clubSums(club, wish)
  const fee = wish.order.offer_type === 'delivery' ? 'Delivery Fee' : 'Shipping Fee'
  return [
    { title: 'Subtotal', value: price(club.amount) },
    ...(bringing ? [{ title: fee, value: price(bringing.subtotal_amount) }] : []),
    ...club.getActiveAddons.map(({ description = '', total_amount }) => ({
      title: description,
      value: price(total_amount),
    })),
    { title: 'Tax', value: price(tax) },
    { key: 'total_amount', title: 'Total', value: price(total) },
  ]
}
