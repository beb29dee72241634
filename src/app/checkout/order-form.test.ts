// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { type FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { Checkout } from './checkout'

let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
// Where a test makes another `Checkout` with the same page, it plays a later visit: the form's own
// fields start afresh, and only what the page and its cart hold is carried over.
beforeEach(async () => {
  backend = await startTestBackend()
  page = await openFilledCheckout()
  checkout = new Checkout(page, page)
})
afterEach(() => backend.close())

/**
 * The `?? []` covers a customer who has no orders at this store yet.
 */
const placedOrders = () => backend.database.customers[0]!.orders.get(PROVIDENCE_ID) ?? []

/** Does for 100 ms what the payment's screen does: calls `reactToChanges` whenever it is drawn. */
async function simulateRedraws() {
  for (let count = 0; count < 10; count++) {
    checkout.reactToChanges()
    // The pause lets requests that a redraw has started get their answers before the next one.
    await new Promise(resolve => setTimeout(resolve, 10))
  }
}

test('an order’s note is still there at the next checkout, and changes with the address', async () => {
  await checkout.enter()
  page.sdkCart.setOrderNote('Ring at the yard', false)
  checkout.leave()
  checkout = new Checkout(page, page)
  const ada = page.customerService.getCustomer()!
  // The address is a new object with the same id and note. `copyAddressNoteToOrder` compares only
  // those two by content, so the shopper's own note must survive.
  ada.default_address = { ...ada.default_address, default_billing_address: false }
  await checkout.enter()
  expect(page.sdkCart.order_note).toBe('Ring at the yard')
  // Here both the id and the note differ from the copied ones, so the address's note replaces the
  // order's.
  ada.default_address = { ...HOME_ADDRESS, id: 'studio', order_note: 'Third floor' }
  checkout.reactToChanges()
  expect(page.sdkCart.order_note).toBe('Third floor')
})

test('a custom tip and ticked extras stay with the cart until it is ordered', async () => {
  const extra = { key: 'wrapped' }
  await checkout.enter()
  checkout.form.tip!.chooseCustom('7.5', page.sdkCart.getSubTotal())
  checkout.form.setOrderOptions([extra])
  checkout.leave()
  checkout = new Checkout(page, page)
  await checkout.enter()
  // The ticks are in the cart, but the offer is in the form's `Extras`. The new form has to be
  // given this extra before `orderedExtras` can match the tick with it.
  checkout.form.extras.tOptions = [extra]
  expect([checkout.form.tip?.isChosen('custom'), page.sdkCart.getTip()]).toEqual([true, 7.5])
  expect(checkout.form.orderedExtras).toEqual([extra])
  await checkout.orderPlacer.place()
  // Placing the same cart a second time must not create a second order.
  await checkout.orderPlacer.place()
  expect(placedOrders()).toHaveLength(1)
  checkout = new Checkout(page, page)
  await page.addProduct('vellorotta-barbera', 6)
  await checkout.enter()
  expect([checkout.form.tip?.isChosen('custom'), checkout.form.orderedExtras]).toEqual([false, []])
})

test('a cart that is emptied and filled again begins with the usual tip and extras', async () => {
  page.setOfferType('delivery')
  await checkout.enter()
  // The tip is copied because `chosenTip` is the very object in `cart.chosen_tip`. A later choice
  // written into that object would otherwise change the expected value too.
  const usual = [
    { ...checkout.form.tip!.chosenTip },
    page.sdkCart.getTip(),
    checkout.form.orderedExtras,
  ]
  // Makes sure that the usual extras aren't empty, so the last comparison also proves that they
  // were loaded again.
  expect(checkout.form.orderedExtras).toMatchObject([{ required: true }])
  checkout.form.tip!.chooseCustom('7.5', page.sdkCart.getSubTotal())
  // The line is read before `clear`, since the list is empty afterwards.
  const [line] = page.sdkCart.getProductsList()
  page.sdkCart.clear()
  page.sdkCart.addProduct(line!, 6)
  // A cart without `chosen_tip` gets a new default object, and `resetForNewCart` sees that it
  // isn't the one its `Tip` holds. It then also resets the extras, whose forgotten request key
  // lets the same products be requested again.
  await simulateRedraws()
  await checkout.getTotal()
  expect([
    checkout.form.tip!.chosenTip,
    page.sdkCart.getTip(),
    checkout.form.orderedExtras,
  ]).toEqual(usual)
})

test('pick-up times that failed to load can be loaded again', async () => {
  backend.faults.refuse('getPickupDays', { result: 3, description: 'The calendar is away.' })
  await checkout.enter()
  expect([checkout.form.orderTimes.problem, page.sdkCart.pickup_days]).toEqual([
    'The calendar is away.',
    undefined,
  ])
  backend.faults.heal()
  // The second load must both fill `pickup_days` and clear the earlier problem, because a problem
  // that stayed could still block the order in `missingPickUpTime`.
  await checkout.form.orderTimes.load()
  expect([checkout.form.orderTimes.problem, page.sdkCart.pickup_days?.length]).toEqual([
    '',
    expect.any(Number),
  ])
})
