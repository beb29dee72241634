/*
 * Holds the wine clubs as ready-made records in the form the client receives. Amounts are entered
 * in cents, as in 69_00, and `taxAndTotal` turns them into the dollar fields, both for a club and
 * for each add-on. `amount` and `display_amount` are written in dollars by hand, so a new price
 * has to be changed there and in the cents.
 */
import type { ClubRecord } from '../../../src/client/records/club'
import { percentOf, toDollars } from '../money'
import { TAX_PERCENT } from './stores'

/**
 * Takes cents and returns dollars. Its two field names are the same in clubs and add-ons, so the
 * result can be spread into either record; a field written after the spread replaces the computed
 * one.
 */
const taxAndTotal = (subtotal: number) => {
  // The tax stays in cents until it has been added to the subtotal, so the total is not a sum of
  // converted dollar amounts.
  const tax = percentOf(TAX_PERCENT, subtotal)
  return {
    tax_amount: toDollars(tax),
    total_amount: toDollars(subtotal + tax),
  }
}

/** Every member pays for an `active` add-on. Members can choose an `is_selectable` one. */
const createAddOn = (id: string, description: string, subtotal: number) => ({
  id,
  description,
  active: false,
  is_delivery_fee: false,
  is_selectable: false,
  subtotal_amount: toDollars(subtotal),
  ...taxAndTotal(subtotal),
})

/** The wine clubs of the store in Providence. */
export const clubs: ClubRecord[] = [
  {
    id: 'everyday-four',
    name: 'The Everyday Four',
    description:
      '<p>Four bottles for four ordinary evenings: two reds, a white and something you have never heard of. With notes, a recipe and no homework.</p>',
    image: '/pictures/club/everyday.svg',
    amount: 69,
    display_amount: 69,
    ...taxAndTotal(69_00),
    cycle: 'month',
    limited_cycle_enabled: true,
    limited_cycle_options: [3, 6, 12],
    addons: [
      { ...createAddOn('delivery', 'Delivery', 8_00), is_delivery_fee: true },
      createAddOn('shipping', 'Shipping Fee', 18_00),
      { ...createAddOn('reds-only', 'Reds only', 0), is_selectable: true },
      { ...createAddOn('cheese', 'With a piece of cheese', 12_00), is_selectable: true },
    ],
  },
  {
    id: 'cellar-two',
    name: 'The Cellar Two',
    description:
      '<p>Two serious bottles every month that would like to wait a few years. We keep a list of when to open them.</p>',
    image: '/pictures/club/cellar.svg',
    amount: 120,
    display_amount: 120,
    ...taxAndTotal(120_00),
    // The total includes the breakage cover, because every member pays for it.
    total_amount: taxAndTotal(123_00).total_amount,
    cycle: 'month',
    limited_cycle_enabled: false,
    limited_cycle_options: [],
    addons: [
      { ...createAddOn('delivery', 'Delivery', 8_00), is_delivery_fee: true },
      { ...createAddOn('insurance', 'Breakage cover', 3_00), active: true },
    ],
  },
]
