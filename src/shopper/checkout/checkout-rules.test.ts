/*
 * Checks rules for tips, extras and cart totals without drawing a screen. The tip test sends one
 * `Tip` through a sequence of calls, so each result depends on the choice left by earlier calls.
 * The other tests pass plain records to functions.
 */
import { expect, test } from 'vitest'
import type { OrderExtra } from '../../client/records/order'
import { getCartAvailability } from './cart-availability'
import { getOrderExtras } from './order-extras'
import { Tip } from './tip'

test('each new amount of the tip is reported', () => {
  const reported: string[] = []
  const tip = new Tip({ choice: 15 }, amount => reported.push(amount))
  // 15% of 43.21 is 6.4815, reported as 6.48; the repeated call changes nothing.
  tip.reportTip(43.21)
  tip.reportTip(43.21)
  tip.reportTip(40)
  tip.choose('20' as never, 40)
  // Neither a negative nor an empty amount replaces the 20% choice.
  tip.chooseCustom('-5', 40)
  tip.chooseCustom('', 40)
  expect(tip.isChosen(20)).toBe(true)
  tip.chooseCustom('7.5', 40)
  // A custom tip is a fixed amount, so the new total reports nothing.
  tip.reportTip(100)
  tip.choose('cash', 100)
  expect(reported).toEqual(['6.48', '6.00', '8.00', '7.50', '0.00'])
})

test('an order contains only extras that the store offers', () => {
  const signature: OrderExtra = { key: 'signature', required: true }
  const [chilled, wrapped] = [{ key: 'chilled' }, { key: 'wrapped' }]
  const offered = [signature, chilled]
  expect(getOrderExtras(offered, [wrapped, chilled])).toEqual([signature, chilled])
  expect(getOrderExtras([], [signature, chilled])).toEqual([])
  // The store requires a signature, so the shopper needn't tick this extra.
  expect(getOrderExtras(offered, [])).toEqual([signature])
})

test('the total of a cart at another store has the add-ons, and leaves out what can’t be bought there', () => {
  const line = (option_id: string, quantity: number, rest = {}) => ({
    product: {
      id: option_id,
      merchants: [
        {
          product_options: [
            { option_id: '1', price: 10, product_modifiers: [{ id: 'engraving', fee: 4 }] },
            { option_id: '2', price: 5.5 },
            { option_id: 'not-online', price: 0 },
          ],
        },
      ],
    },
    option_id,
    quantity,
    ...rest,
  })
  const items = [
    line('1', 2, {
      product_modifiers: [
        { key: 'engraving_1', fee: 3 },
        { key: 'wrap', fee: 2 },
      ],
    }),
    line('2', 1),
    line('1', 3, { partially_in_stock: true }),
    line('9', 1),
    line('not-online', 1),
  ]
  const { availableCount, total, lines } = getCartAvailability(items)
  // Counts lines, not units: 2 × (10 + 4) + 5.50 = 33.50. Engraving costs the store's fee of 4,
  // not the cart's 3, and `wrap`, which the store doesn't list, adds nothing.
  expect([availableCount, total]).toEqual([2, 33.5])
  expect(lines.map(({ availableOption }) => availableOption?.price)).toEqual([
    10,
    5.5,
    undefined,
    undefined,
    undefined,
  ])
})
