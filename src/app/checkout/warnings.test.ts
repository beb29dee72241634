// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { type FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import type { OfferType } from '../../client/records/search'
import { Checkout } from './checkout'
import { createDeliveryFeeWarning } from './warnings'

let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
beforeEach(async () => {
  backend = await startTestBackend()
  page = await openFilledCheckout()
  checkout = new Checkout(page, page)
})
afterEach(() => backend.close())

test('a warning closes once the order is sent', async () => {
  page.setOfferType('delivery')
  await page.addProduct('vellorotta-barbera', 1)
  await checkout.enter()
  // Makes sure that a warning is open at all, or its absence further down would prove nothing.
  expect(page.warning).toBeDefined()
  const held = backend.faults.holdAnswers('placeOrder')
  const order = checkout.orderPlacer.place()
  // The answer is still held back at the next check, so the warning has to close when the order is
  // sent, not when it is answered.
  await held.waitForRequests()
  expect(page.warning).toBeUndefined()
  held.releaseAll()
  await order
})

test('no warning opens after the shopper has left the checkout', async () => {
  page.setOfferType('delivery')
  await page.addProduct('vellorotta-barbera', 1)
  // Keeps `enter` waiting for the delivery times, so that the shopper leaves in the middle of it.
  const times = backend.faults.holdAnswers('getDeliveryTimes')
  const entered = checkout.enter()
  await times.waitForRequests()
  checkout.leave()
  times.releaseAll()
  // `enter` has to run to its end first, because the warning could open up to then.
  await entered
  expect(page.warning).toBeUndefined()
})

test('if the store can’t deliver at the chosen time, a warning offers the next one', async () => {
  page.setOfferType('delivery')
  // Local times without a zone: 17:00 to 18:00 on March 6 becomes "Mar 06" and "05:00PM - 06:00PM"
  // in the warning.
  const next = { start: '2031-03-06T17:00:00', end: '2031-03-06T18:00:00' }
  backend.faults.refuse('getTotal', { result: 14, description: 'Not now.' })
  await checkout.enter()
  page.sdkCart.delivery_times = [next]
  await checkout.getTotal()
  const { warning } = page
  expect(checkout.needsOtherTime).toBe(true)
  expect(warning?.choices[0]?.text).toBe('Deliver on: Mar 06<br>05:00PM - 06:00PM')
  // Ends the refusals before the choice is made, so that a total asked for afterwards can succeed.
  backend.faults.heal()
  warning!.choices[0]!.action!()
  // Choosing a time has to change both the window in the cart and the time that the form shows.
  expect([page.sdkCart.deliveryWindow, checkout.form.scheduleTime?.time]).toEqual([
    next,
    '5 PM - 6 PM',
  ])
})

test('if an order is too small for its coupon, the shopper can pay the delivery fee or remove the coupon', async () => {
  page.setOfferType('delivery')
  await page.addProduct('vellorotta-barbera', 1)
  await checkout.enter()
  // Reads `page.warning` anew at each call, because the second `getTotal` replaces the warning.
  // Index 0 is the choice to add more products, so the others start at 1.
  const texts = () => page.warning?.choices.map(({ text }) => text)
  expect(texts()?.[1]).toMatch(/^Pay \$.* delivery fee$/)
  backend.faults.refuse('getTotal', { result: 9, description: 'Buy more.' })
  await checkout.getTotal()
  expect(texts()?.slice(1)).toEqual([
    expect.stringMatching(/^Pay \$.* delivery fee$/),
    'Remove the coupon',
  ])
  backend.faults.heal()
  page.warning!.choices[1]!.action!()
  // Accepting the fee is only settled with the bill that follows, so the notice and the warning
  // are checked after it.
  await checkout.waitForCurrentBill()
  expect([checkout.form.notice, page.warning]).toEqual(['', undefined])
})

// Each row has a name, the fee, the choices after "Add more products", and the ways to order if
// they aren't both. Undefined choices mean that no warning comes. With `prevent_sale` the fee
// can't be paid, so that choice is absent, yet the warning still opens.
test.each([
  ['delivery has a fee', { amount: 5.5 }, ['Pay $5.50 delivery fee', 'Change to pick up']],
  ['the order is too small for delivery', { amount: 5, prevent_sale: true }, ['Change to pick up']],
  ['the store charges the fee without asking', { amount: 5, force_delivery_fee: true }, undefined],
  ['the store has no pick-up', { amount: 5 }, ['Pay $5 delivery fee'], ['delivery']],
])(
  'the choices of the delivery warning when %s',
  (_, fee, choices, offered = ['pick_up', 'delivery']) => {
    // Sets the form and the cart directly, without entering the checkout, because the warning is
    // worked out from these two alone.
    checkout.form.offerTypeOptions = offered as OfferType[]
    page.setOfferType('delivery')
    page.sdkCart.order.deliveryFee = fee
    const texts = createDeliveryFeeWarning(checkout.form)?.choices.map(({ text }) => text)
    // For a row without choices, `choices &&` gives undefined, which matches the missing warning.
    expect(texts).toEqual(choices && ['Add more products', ...choices])
  },
)
