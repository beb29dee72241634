/*
 * Builds carts from small made-up product lines and checks the amounts and the order body that
 * come out of them. The clock stands still at one afternoon, because pick-up times are judged
 * against the current time. Tables of cases put values on a cart, some through its methods and
 * some straight into its fields, and compare the results exactly. Every case makes its own cart,
 * so no amount carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ProductModifier, ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { Cart } from './cart'

beforeEach(() => {
  // Months count from 0, so this is 7 March 2024, 14:30 local time. The dates in the tables below
  // are chosen around this moment.
  vi.useFakeTimers({ now: new Date(2024, 2, 7, 14, 30) })
})
afterEach(() => vi.useRealTimers())

function cartOf(offerType: OfferType, ...products: ProductRecord[]): Cart {
  const cart = new Cart(offerType)
  for (const product of products) cart.addProduct(product, product.quantity, true)
  return cart
}

/** Creates a cart line for a wine. Each of `fees` is the price of one add-on. */
function productLine(
  quantity: number,
  price: number,
  ...fees: (number | undefined)[]
): ProductRecord {
  const add_ons: ProductModifier[] = fees.map((fee, id) => ({ id: `${id}`, title: 'Wrap', fee }))
  // All lines share the product id, so this text is what tells them apart: the 200 lines of the
  // largest subtotal case run from "1 at 8.95" to "200 at 8.95".
  const option_id = `${quantity} at ${price}`
  return {
    id: 'wine',
    quantity,
    views: ['wine'],
    option: { option_id, merchant_id: 'harbour', price, selected_product_modifiers: add_ons },
  }
}
const giftCard = { ...productLine(1, 50), views: ['gifts', 'wine'] }

// Add-on fees count once per bottle, and a missing fee adds nothing: 3 × (10 + 1.5 + 2) = 40.5.
// Plain floating-point arithmetic makes 3 × 0.1 slightly more than 0.3. The price 1.005 shows that
// fractions of a cent are kept. The last row is 20100 bottles at 8.95.
test.each<[ProductRecord[], number]>([
  [[], 0],
  [[productLine(3, 10, 1.5, 2, undefined)], 40.5],
  [[productLine(3, 0.1), productLine(1, 19.99, 0.01)], 20.3],
  [[productLine(3, 1.005)], 3.015],
  [Array.from({ length: 200 }, (_, line) => productLine(line + 1, 8.95)), 179895],
])('a subtotal has no rounding error (%#)', (products, subTotal) => {
  expect(cartOf('delivery', ...products).getSubTotal()).toBe(subTotal)
})

test('the total is the sum of all amounts that are known', () => {
  const cart = cartOf('delivery', productLine(1, 0.3))
  expect(cart.getTotal()).toBe(0.3)
  cart.order.discount = 0.1
  cart.order.storeCredit = 0.2
  // In floating point, 0.3 - 0.1 - 0.2 is a tiny negative number. Object.is also rejects -0, which
  // a page could show as a negative amount.
  expect(Object.is(cart.getTotal(), 0)).toBe(true)
  Object.assign(cart.order, { shippingOption: { amount: 9.95 }, deliveryFee: { amount: 4.5 } })
  cart.setTip('4.5')
  // Without tax the sum is 0 + 9.95 + 4.5 + 4.5 = 18.95, and 1.07 makes it 20.02. The calls must
  // stay in this order: the second passes 0 and still has to count the 1.07 of the first.
  expect([cart.getTotal(1.07), cart.getTotal(0)]).toEqual([20.02, 20.02])
})

// Text that is no number, like "cash", counts as 0, and so does a missing tip. Shipping drops even
// a valid number.
test.each<[OfferType, Parameters<Cart['setTip']>[0], number]>([
  ['pick_up', '4.5', 4.5],
  ['delivery', 'cash', 0],
  ['delivery', undefined, 0],
  ['shipping', 5, 0],
])('a %s tip of %o counts as %d', (offerType, tip, counted) => {
  expect(cartOf(offerType).setTip(tip)).toBe(counted)
})

test('a tip that was chosen for delivery is not charged for shipping', () => {
  const cart = cartOf('delivery')
  cart.setTip(5)
  // Setting the field directly doesn't run setTip again, so the 5 is still stored. The order body
  // and the total must each leave it out themselves.
  cart.offer_type = 'shipping' // Allowed only while the cart is empty.
  expect([cart.generateCartStructure().tip, cart.getTotal()]).toEqual([0, 0])
})

const timeWindow = (start: Date | string, end?: Date | string) => ({ start, end })
const today = (hour: number, minute = 0) => new Date(2024, 2, 7, hour, minute)
/**
 * A date-time text without a zone is read as local time, so it fits the local clock set above.
 */
const six = '2024-03-07T18:00:00'
const seven = '2024-03-07T19:00:00'
// The last column holds what the order body gains beyond the basic fields. Some rows set both time
// windows, to show that only the one for the offer type is sent, and neither for a parcel.
test.each<[string, OfferType, Partial<Cart>, object]>([
  ['nothing chosen', 'delivery', {}, {}],
  ['delivery now', 'delivery', { deliveryWindow: timeWindow('Now') }, {}],
  ['a delivery without an end', 'delivery', { deliveryWindow: timeWindow(six) }, {}],
  [
    'a delivery tonight',
    'delivery',
    { deliveryWindow: timeWindow(six, seven), pickupWindow: timeWindow(six) },
    { delivery_window: timeWindow(six, seven) },
  ],
  ['a pick-up now', 'pick_up', { pickupWindow: timeWindow('Now') }, {}],
  ['a pick-up within the hour', 'pick_up', { pickupWindow: timeWindow(today(15, 31)) }, {}],
  ['a pick-up time that has passed', 'pick_up', { pickupWindow: timeWindow(today(12)) }, {}],
  [
    'a pick-up tonight',
    'pick_up',
    { pickupWindow: timeWindow(six, seven) },
    { pickup_window: timeWindow(six, seven), pickup_day: six },
  ],
  [
    'a parcel',
    'shipping',
    { deliveryWindow: timeWindow(six, seven), pickupWindow: timeWindow(six) },
    {},
  ],
  ['a note nobody wrote', 'delivery', { attach_note: true }, {}],
  [
    'a note',
    'delivery',
    { order_note: 'Ring twice', attach_note: true },
    { order_note: 'Ring twice', attach_note: true },
  ],
  ['a gift to nobody', 'delivery', { gift_name: 'Zoë' }, {}],
  [
    'a gift',
    'delivery',
    { is_a_gift: true, gift_name: 'Zoë' },
    { is_a_gift: true, gift_name: 'Zoë', gift_note: '', gift_phone_number: '' },
  ],
])('an order with %s has only the necessary fields', (_, offerType, chosen, more) => {
  const cart = cartOf(offerType, productLine(2, 10, 1.5))
  // `more` is spread last, so a gift row can replace `is_a_gift: false`. toEqual treats a field
  // that is undefined like an absent one.
  expect(Object.assign(cart, chosen).generateCartStructure()).toEqual({
    offer_type: offerType,
    tip: 0,
    coupon: '',
    add_delivery_fee: true,
    is_a_gift: false,
    products: [
      {
        product: {
          product_id: 'wine',
          option_id: '2 at 10',
          merchant_id: 'harbour',
          price: 10,
          quantity: 2,
          product_modifiers: [{ key: '0', title: 'Wrap', fee: 1.5 }],
        },
      },
    ],
    ...more,
  })
})

test('an order with a gift card has fields for the recipient', () => {
  const mixed = cartOf('pick_up', productLine(1, 10), giftCard)
  expect([mixed.hasGiftCards(), mixed.onlyGiftCards()]).toEqual([true, false])
  expect(cartOf('pick_up', giftCard).onlyGiftCards()).toBe(true)
  // An empty cart needs its own check, because a bare `every` over no products would return true.
  expect(cartOf('pick_up').onlyGiftCards()).toBe(false)
  expect(mixed.generateCartStructure().gift_card_data).toEqual({ to: '', email: '', notes: '' })
})

test.each<[Cart['pickupDay'], boolean, string]>([
  [undefined, true, 'Thu Mar 07 2024'],
  ['Now', true, 'Thu Mar 07 2024'],
  ['2024-03-07T23:30:00', true, 'Thu Mar 07 2024'],
  [new Date(2024, 2, 8), false, 'Fri Mar 08 2024'],
])(
  'for a pick-up on %s the cart tells whether that is today, and names the day',
  (pickupDay, forToday, text) => {
    const cart = Object.assign(cartOf('pick_up'), { pickupDay })
    expect([cart.isForToday(), cart.normalizePickupDay()]).toEqual([forToday, text])
    // The same pick-up day no longer counts once the order is a delivery, even in the rows that
    // were for today.
    cart.offer_type = 'delivery'
    expect(cart.isForToday()).toBe(false)
  },
)
