/*
 * Times `encodeParams` on 1,000 nested orders against `URLSearchParams` on the same fields, and
 * returns how the two durations compare. The orders and their flat pairs are built before the
 * clock starts, so only the encoding is measured. A ratio depends less on the machine's speed than
 * milliseconds would.
 */
import { encodeParams } from './encode-params'
import type { OrderRecord } from './records/order'

export const title = '1,000 orders encoded, as a ratio to URLSearchParams over the same pairs'

/** How many times longer `encodeParams` takes than the browser's own encoder: the median of 25 runs. */
export default async function measureTimeRatio(): Promise<number> {
  const orders = Array.from({ length: 1000 }, (_, index) => ({ order: createOrder(index) }))
  // The platform's encoder gets pairs that are already flat, so the time for walking the nested
  // records counts only for `encodeParams`.
  const pairs = orders.map(params => [...new URLSearchParams(encodeParams(params))])
  const ours = () => orders.map(encodeParams)
  const platform = () => pairs.map(flat => new URLSearchParams(flat).toString())

  const ratios = Array.from({ length: 25 }, () => measureMs(ours) / measureMs(platform))
  // After sorting, index 12 of 25 has twelve runs on either side, so a few slow outliers don't
  // move the result.
  return ratios.sort((a, b) => a - b)[12] as number
}

function measureMs(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

/** A cart as shoppers fill it: a dozen products, two of them gift-wrapped, for tonight. */
function createOrder(index: number): OrderRecord {
  return {
    offer_type: 'delivery',
    tip: 7.5,
    coupon: '',
    add_delivery_fee: true,
    is_a_gift: true,
    gift_name: 'Zoë & Søren',
    gift_note: 'Happy 40th! Here’s to many more 🍷',
    gift_phone_number: '+1 (212) 555-0100',
    order_note: 'Ring twice, please',
    delivery_window: { start: '2026-03-01T18:00:00', end: '2026-03-01T19:00:00' },
    products: Array.from({ length: 12 }, (_, line) => ({
      product: {
        product_id: `5f1d7f0e${index}a${line}`,
        option_id: `option-${index}-${line}`,
        merchant_id: '5b9a1c2d3e4f5a6b7c8d9e0f',
        price: 19.99 + line,
        quantity: 1 + (line % 3),
        product_modifiers: line < 2 ? [{ key: 'wrap', title: 'Gift wrap', fee: 4.5 }] : [],
      },
    })),
  }
}
