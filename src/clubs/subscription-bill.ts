import type { PriceDescriptor } from '../client/records/order'
import type { ClubModel } from '../models/club-model'
import { getClubTotals, priceText } from '../models/purchase/club-prices'
import type { MembershipSelection } from '../models/purchase/club-purchase-api'

/** The lines of a membership's bill, which a member pays in each cycle. */
export function subscriptionBill(
  club: ClubModel,
  selection: MembershipSelection,
): PriceDescriptor[] {
  const { feeAddon, tax, total } = getClubTotals(club, selection)
  const fee = selection.order.offer_type === 'delivery' ? 'Delivery Fee' : 'Shipping Fee'
  return [
    { title: 'Subtotal', value: priceText(club.amount) },
    ...(feeAddon ? [{ title: fee, value: priceText(feeAddon.subtotal_amount) }] : []),
    ...club.getActiveAddons.map(({ description = '', total_amount }) => ({
      title: description,
      value: priceText(total_amount),
    })),
    { title: 'Tax', value: priceText(tax) },
    { key: 'total_amount', title: 'Total', value: priceText(total) },
  ]
}
