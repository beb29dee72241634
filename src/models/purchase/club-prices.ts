import type { ClubAddonRecord } from '../../client/records/club'
import type { PriceDescriptor } from '../../client/records/order'
import { titleCase } from '../../tools/capitalize'
import { money, toCents } from '../../tools/money'
import type { ClubModel } from '../club-model'
import type { ClubWish } from './club-seller'

/** The prices of one cycle of the club, like a month, for a subscriber with this wish. */
export function clubPrices(club: ClubModel, wish: ClubWish): PriceDescriptor[] {
  const { offer_type: offerType } = wish.order
  const { bringing, plans, tax, total } = clubSums(club, wish)
  const rows = [
    ['Subtotal', club.amount],
    ...club.getActiveAddons.map(({ description, total_amount }) => [description, total_amount]),
    ...plans.map(({ description, subtotal_amount }) => [description, subtotal_amount]),
    ['Tax Amount', tax],
    ...(offerType === 'pick_up'
      ? []
      : [[`${titleCase(offerType)} Fee`, bringing?.subtotal_amount]]),
  ] as [title: string, amount: number | string | undefined][]
  return [
    ...rows.map(([title, amount]) => ({ title, value: priceText(amount) })),
    { key: 'total_amount', title: 'Total', value: money(total) },
  ]
}

/** The delivery or shipping fee, the chosen plans, and the sums of a wish. */
export function clubSums(club: ClubModel, { order, addons }: ClubWish) {
  const bringing = feeAddon(club, order.offer_type)
  const plans = club.selectableAddons.filter(({ id }) => addons?.some(chosen => chosen.id === id))
  const sum = (field: 'tax_amount' | 'total_amount') =>
    [club, bringing, ...plans].reduce((cents, part) => cents + centsOf(part?.[field]), 0) / 100
  return { bringing, plans, tax: sum('tax_amount'), total: sum('total_amount') }
}

/** "$12.00"; a missing or unreadable amount is "$0.00". */
export function priceText(amount: number | string | undefined): string {
  return money(centsOf(amount) / 100)
}

function feeAddon(club: ClubModel, offerType: string): ClubAddonRecord | undefined {
  if (offerType === 'delivery') return club.deliveryAddon
  return offerType === 'shipping' ? club.shippingAddon : undefined
}

/** The backend may send amounts as texts. */
function centsOf(amount: number | string | undefined): number {
  return toCents(amount) || 0
}
