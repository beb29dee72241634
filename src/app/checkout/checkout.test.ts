// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { type FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { chosenPaymentText } from '../../models/card-texts'
import { Customer } from '../../models/customer'
import { Checkout } from './checkout'

/**
 * All three are replaced before each test, so a test may change the cart, the customer or the
 * faults without restoring them.
 */
let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
beforeEach(async () => {
  backend = await startTestBackend()
  page = await openFilledCheckout()
  // The page plays both parts that the constructor asks for: the flow around the checkout and its
  // pop-ups.
  checkout = new Checkout(page, page)
})
afterEach(() => backend.close())

/**
 * Falls back to an empty list if the customer has no entry for this store, so that a test can
 * check the length when nothing was ordered.
 */
const placedOrders = () => backend.database.customers[0]!.orders.get(PROVIDENCE_ID) ?? []

// `enter` finds no cards on the customer and calls `reloadShopper`, but doesn't wait for it. The
// card may therefore arrive after `enter` has resolved, which is why the last step polls.
test('the checkout loads a card that could not be loaded at the sign-in', async () => {
  backend.faults.refuse('paymentMethods', { result: 1, description: 'Try later.' })
  const { customerService } = page
  await customerService.customerLoggedIn(await Customer.fromCookie(PROVIDENCE_ID), 'cookie')
  const payment = () => chosenPaymentText(customerService.getCustomer()!)
  expect(payment()).toBe('')
  backend.faults.heal()
  await checkout.enter()
  await expect.poll(payment).toContain('4242')
})

test('no order is placed while the backend refuses its bill', async () => {
  await checkout.enter()
  // The total without a promo code. The same text must come back once the code is removed.
  const shown = checkout.bill.totalLine?.value
  backend.faults.refuse('getTotal', { result: 3, description: 'This promo code is gone.' })
  page.temp_promo_code = 'GONE'
  checkout.form.coupon.apply()
  await checkout.orderPlacer.place()
  expect([checkout.checkoutError, placedOrders().length]).toEqual(['This promo code is gone.', 0])
  // A code is applied and the refusal concerns neither the address nor the time: the conditions
  // under which `showRefusal` suspects the code.
  expect(checkout.isPromoCodeSuspect).toBe(true)
  backend.faults.heal()
  checkout.form.coupon.remove()
  await checkout.orderPlacer.place()
  expect([checkout.checkoutError, checkout.bill.totalLine?.value]).toEqual(['', shown])
  expect(placedOrders()).toHaveLength(1)
})

// The first value only fills the `%s` in the title. In both cases the backend answers, but with
// data of the wrong kind: null instead of a bill, or a text instead of a list.
test.each([
  ['an empty bill', 'getTotal', null],
  ['an invalid list of times', 'getPickupDays', 'soon'],
] as const)(
  'after %s, no order is placed until the shopper tries again',
  async (_, operation, data) => {
    backend.faults.answerWith(operation, { result: 0, data })
    await checkout.enter()
    expect(checkout.checkoutError).not.toBe('')
    await checkout.orderPlacer.place()
    expect(placedOrders()).toHaveLength(0)
    backend.faults.heal()
    // Entering again clears the error and marks the times as outdated, so both the times and the
    // bill are requested anew.
    await checkout.enter()
    expect([checkout.checkoutError, checkout.bill.totalLine?.value]).toEqual([
      '',
      expect.any(String),
    ])
  },
)

test('an address without delivery is reported until the shopper chooses another one', async () => {
  const ada = page.customerService.getCustomer()!
  const city = { city: 'New York', state: 'NY', zipcode: '10001' }
  const office = { ...city, street_address: '12 Fifth Avenue' }
  // Unless the order is a pick-up, the checkout follows the customer's default address. The office
  // must be the default, and the offer type set, before `enter`.
  await page.customerService.addDeliveryAddress(ada, office, { default: true })
  page.setOfferType('delivery')
  await checkout.enter()
  expect(checkout).toMatchObject({
    isOutsideDeliveryArea: true,
    checkoutError: expect.stringContaining('does not deliver'),
  })
  // The `city` in the callback is the field of each address, and hides the object of that name
  // above.
  const home = ada.deliveryAddresses.find(({ city }) => city === HOME_ADDRESS.city)!
  await page.customerService.changeDeliveryAddress(ada, home, { default: true })
  // The default address now has another id than the one for which the times were loaded, so this
  // call loads times and bill again.
  await checkout.waitForCurrentBill()
  expect(checkout).toMatchObject({ isOutsideDeliveryArea: false, checkoutError: '' })
})
