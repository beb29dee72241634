/*
 * Checks the cost text for flat fees, forced fees and fees per mile.
 */
import { expect, test } from 'vitest'
import { deliveryCostText } from './delivery-area'

// A `minimum_delivery` of 0 gives "Free Delivery", but a missing one adds nothing and leaves the
// space after the fee. A forced fee returns early, so its 50 is never mentioned.
test.each([
  [{ delivery_fee: 5, minimum_delivery: 50 }, '$5 Delivery Fee. Free Delivery Above: $50'],
  [{ delivery_fee: 0, minimum_delivery: 0 }, 'Free Delivery'],
  [{ delivery_fee: 5, force_delivery_fee: true, minimum_delivery: 50 }, '$5 Delivery Fee.'],
  [{ delivery_fee: 2.5 }, '$2.50 Delivery Fee. '],
  [{ delivery_fee: 5, minimum_delivery: undefined }, '$5 Delivery Fee. '],
  [{ delivery_fee: 0, minimum_delivery: 30 }, 'Free Delivery Above: $30'],
  [{ delivery_fee_type: 'pay_per_mile', base_fee: 3 }, 'Per-mile delivery fee with base fee of $3'],
  [{ delivery_fee_type: 'pay_per_mile', base_fee: 0 }, 'Per-mile delivery fee'],
])('%j costs “%s”', (area, text) => {
  expect(deliveryCostText(area)).toBe(text)
})
