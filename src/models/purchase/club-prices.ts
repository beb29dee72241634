import type { ClubAddonRecord } from '../../client/records/club'
import type { PriceDescriptor } from '../../client/records/order'
import { titleCase } from '../../tools/capitalize'
import { money, toCents } from '../../tools/money'
import type { ClubModel } from '../club-model'
import type { ClubWish } from './club-counter'

/** What a cycle costs, for a subscriber with this wish. */
export function clubPrices(club: ClubModel, { order, addons }: ClubWish): PriceDescriptor[] {
  const { offer_type: offerType } = order
  const bringing = feeAddon(club, offerType)
  const plans = club.selectableAddons.filter(({ id }) => addons?.some(chosen => chosen.id === id))
  const sum = (field: 'tax_amount' | 'total_amount') =>
    [club, bringing, ...plans].reduce((cents, part) => cents + centsOf(part?.[field]), 0) / 100
  const rows = [
    ['Subtotal', club.amount],
    ...club.getActiveAddons.map(({ description, total_amount }) => [description, total_amount]),
    ...plans.map(({ description, subtotal_amount }) => [description, subtotal_amount]),
    ['Tax Amount', sum('tax_amount')],
    ...(offerType === 'pick_up'
      ? []
      : [[`${titleCase(offerType)} Fee`, bringing?.subtotal_amount]]),
  ] as [title: string, amount: number | string | undefined][]
  return [
    ...rows.map(([title, amount]) => ({ title, value: money(centsOf(amount) / 100) })),
    { key: 'total_amount', title: 'Total', value: money(sum('total_amount')) },
  ]
}

function feeAddon(club: ClubModel, offerType: string): ClubAddonRecord | undefined {
  if (offerType === 'delivery') return club.deliveryAddon
  return offerType === 'shipping' ? club.shippingAddon : undefined
}

/** Amounts may come as texts; what is none costs nothing. */
function centsOf(amount: number | string | undefined): number {
  return toCents(amount) || 0
}
