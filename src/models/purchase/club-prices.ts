import type { ClubAddonRecord } from '../../client/records/club'
import type { PriceDescriptor } from '../../client/records/order'
import { titleCase } from '../../tools/capitalize'
import { formatMoney, toCents } from '../../tools/money'
import type { ClubModel } from '../club-model'
import type { MembershipSelection } from './club-purchase-api'

/** Returns the rows of the bill for one cycle of a club membership, like a month. */
export function getClubBill(club: ClubModel, selection: MembershipSelection): PriceDescriptor[] {
  const { offer_type: offerType } = selection.order
  const { feeAddon, chosenAddons, tax, total } = getClubTotals(club, selection)
  const rows = [
    ['Subtotal', club.amount],
    ...club.getActiveAddons.map(({ description, total_amount }) => [description, total_amount]),
    ...chosenAddons.map(({ description, subtotal_amount }) => [description, subtotal_amount]),
    ['Tax Amount', tax],
    ...(offerType === 'pick_up'
      ? []
      : [[`${titleCase(offerType)} Fee`, feeAddon?.subtotal_amount]]),
  ] as [title: string, amount: number | string | undefined][]
  return [
    ...rows.map(([title, amount]) => ({ title, value: priceText(amount) })),
    { key: 'total_amount', title: 'Total', value: formatMoney(total) },
  ]
}

/**
 * Returns the tax and the total for one cycle, in dollars. `feeAddon`, the fee for delivery or shipping, and
 * `chosenAddons`, which the shopper has chosen, are counted in both. The club's own amounts already include the add-ons
 * that every member pays for.
 */
export function getClubTotals(club: ClubModel, { order, addons }: MembershipSelection) {
  const feeAddon = findFeeForOfferType(club, order.offer_type)
  const chosenAddons = club.selectableAddons.filter(({ id }) =>
    addons?.some(chosen => chosen.id === id),
  )
  const sumInDollars = (field: 'tax_amount' | 'total_amount') =>
    [club, feeAddon, ...chosenAddons].reduce((cents, part) => cents + readCents(part?.[field]), 0) /
    100
  return {
    feeAddon,
    chosenAddons,
    tax: sumInDollars('tax_amount'),
    total: sumInDollars('total_amount'),
  }
}

/** Formats an amount like "$12.00". A missing or unreadable amount becomes "$0.00". */
export function priceText(amount: number | string | undefined): string {
  return formatMoney(readCents(amount) / 100)
}

function findFeeForOfferType(club: ClubModel, offerType: string): ClubAddonRecord | undefined {
  if (offerType === 'delivery') return club.deliveryFeeAddon
  return offerType === 'shipping' ? club.shippingFeeAddon : undefined
}

/** The backend may send amounts as texts. */
function readCents(amount: number | string | undefined): number {
  return toCents(amount) || 0
}
