// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openFilledCheckout, type ProvidenceCheckoutPage } from '../../../stand-ins/filled-checkout'
import { openBackend } from '../../../stand-ins/open-backend'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { Checkout } from './checkout'

let backend: Backend
let flow: ProvidenceCheckoutPage
let checkout: Checkout
beforeEach(async () => {
  backend = await openBackend()
  flow = await openFilledCheckout()
  checkout = new Checkout(flow, flow)
})
afterEach(() => backend.close())

const placedOrders = () => backend.shop.customers[0]!.orders.get(PROVIDENCE) ?? []

/** Does for 100 ms what the payment's screen does: calls `reactToChanges` whenever it is drawn. */
async function simulateRedraws() {
  for (let count = 0; count < 10; count++) {
    checkout.reactToChanges()
    await new Promise(resolve => setTimeout(resolve, 10))
  }
}

test('an order’s note stays after a visit to the shop, and changes with the address', async () => {
  await checkout.enter()
  flow.sdkCart.setOrderNote('Ring at the yard', false)
  checkout.leave()
  checkout = new Checkout(flow, flow)
  const ada = flow.customerService.getCustomer()!
  ada.default_address = { ...ada.default_address, default_billing_address: false }
  await checkout.enter()
  expect(flow.sdkCart.order_note).toBe('Ring at the yard')
  ada.default_address = { ...HOME_ADDRESS, id: 'studio', order_note: 'Third floor' }
  checkout.reactToChanges()
  expect(flow.sdkCart.order_note).toBe('Third floor')
})

test('a custom tip and ticked extras stay with the cart until it is ordered', async () => {
  const extra = { key: 'wrapped' }
  await checkout.enter()
  checkout.form.tip!.chooseCustom('7.5', flow.sdkCart.getSubTotal())
  checkout.form.setOrderOptions([extra])
  checkout.leave()
  checkout = new Checkout(flow, flow)
  await checkout.enter()
  checkout.form.extras.tOptions = [extra]
  expect([checkout.form.tip?.isChosen('custom'), flow.sdkCart.getTip()]).toEqual([true, 7.5])
  expect(checkout.form.orderedExtras).toEqual([extra])
  await checkout.orderPlacer.place()
  await checkout.orderPlacer.place()
  expect(placedOrders()).toHaveLength(1)
  checkout = new Checkout(flow, flow)
  await flow.add('vellorotta-barbera', 6)
  await checkout.enter()
  expect([checkout.form.tip?.isChosen('custom'), checkout.form.orderedExtras]).toEqual([false, []])
})

test('a cart that is emptied and filled again begins with the usual tip and extras', async () => {
  flow.setOfferType('delivery')
  await checkout.enter()
  const usual = [
    { ...checkout.form.tip!.chosen },
    flow.sdkCart.getTip(),
    checkout.form.orderedExtras,
  ]
  expect(checkout.form.orderedExtras).toMatchObject([{ required: true }])
  checkout.form.tip!.chooseCustom('7.5', flow.sdkCart.getSubTotal())
  const [line] = flow.sdkCart.getProductsList()
  flow.sdkCart.clear()
  flow.sdkCart.addProduct(line!, 6)
  await simulateRedraws()
  await checkout.getTotal()
  expect([checkout.form.tip!.chosen, flow.sdkCart.getTip(), checkout.form.orderedExtras]).toEqual(
    usual,
  )
})

test('times that failed to load can be loaded again', async () => {
  backend.faults.refuse('getPickupDays', { result: 3, description: 'The calendar is away.' })
  await checkout.enter()
  expect([checkout.form.times.problem, flow.sdkCart.pickup_days]).toEqual([
    'The calendar is away.',
    undefined,
  ])
  backend.faults.heal()
  await checkout.form.times.load()
  expect([checkout.form.times.problem, flow.sdkCart.pickup_days?.length]).toEqual([
    '',
    expect.any(Number),
  ])
})
