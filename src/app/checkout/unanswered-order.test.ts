// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { HOME_ADDRESS } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { orvix } from '../../client/orvix'
import { cartSender } from '../../models/cart-sender'
import { OrderMemory } from '../../models/order-memory'
import { OrderPlacement, orderPlacement } from '../../models/order-placement'
import { Checkout } from './checkout'
import { recoverUnansweredOrder } from './unanswered-order'

let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
beforeEach(async () => {
  backend = await startTestBackend()
  page = await openFilledCheckout()
  checkout = new Checkout(page, page)
})
// The spies sit on the shared `orderPlacement()` and would otherwise reach into the next test.
afterEach(() => {
  vi.restoreAllMocks()
  return backend.close()
})

test('after a reload during an order, no second order is possible while the cart is loading', async () => {
  await checkout.enter()
  // The backend receives the order but its answer is held back, which is how a page looks that
  // closes too early. `place` is therefore not awaited, only the arrival of the request.
  const held = backend.faults.holdAnswers('placeOrder')
  void checkout.orderPlacer.place()
  await held.waitForRequests()
  const { id = '' } = page.customerService.getCustomer()!
  // A new placement knows nothing of the order in its own fields, like the one of a reloaded page.
  const nextPlacement = new OrderPlacement()
  let finishLoading = () => {}
  // Stands for a cart that loads until the test calls `finishLoading`.
  const storedCart = new Promise<void>(resolve => {
    finishLoading = resolve
  })
  const found = nextPlacement.findOrderOfClosedPage(id, PROVIDENCE_ID, () => storedCart)
  // Once the remembered order is gone, only the state of the placement itself can still block a
  // second order. It has to stay "under way" until the cart is loaded.
  await expect.poll(() => new OrderMemory(id, PROVIDENCE_ID).unansweredOrder).toBeUndefined()
  expect(nextPlacement.getOrderingState(id, PROVIDENCE_ID)).toBe('under way')
  finishLoading()
  expect(await found).toMatchObject({ result: 0 })
})

test('an order whose answer was lost is confirmed with the address that was chosen for it', async () => {
  const ada = page.customerService.getCustomer()!
  const studio = { ...HOME_ADDRESS, street_address: '7 Wharf Lane', apt: '' }
  await page.customerService.addDeliveryAddress(ada, studio, { default_delivery_address: true })
  const [, chosen] = ada.allAddresses
  // The order goes out with the second address as the default, and the first becomes the default
  // again before the recovery. A confirmation that simply took the current default would show the
  // wrong address.
  ada.default_address = chosen!
  page.setOfferType('delivery')
  await checkout.enter()
  const held = backend.faults.holdAnswers('placeOrder')
  void checkout.orderPlacer.place()
  await held.waitForRequests()
  ada.default_address = ada.allAddresses[0]!
  const nextPage = new FakeProvidencePage(page.customerService)
  const nextPlacement = new OrderPlacement()
  // `recoverUnansweredOrder` asks the shared placement, which here has sent the order itself. The
  // spy passes the question to a new one, as after a reload.
  vi.spyOn(orderPlacement(), 'findOrderOfClosedPage').mockImplementation((...order) =>
    nextPlacement.findOrderOfClosedPage(...order),
  )
  await recoverUnansweredOrder(nextPage, PROVIDENCE_ID)
  expect(nextPage.confirmedOrder?.backendAnswer.user?.delivery_address).toEqual(chosen)
})

test('after a reload during an order, the ordered bottles leave the stored cart', async () => {
  await checkout.enter()
  const held = backend.faults.holdAnswers('placeOrder')
  void checkout.orderPlacer.place()
  await held.waitForRequests()
  // The quantities in the cart that the backend has stored, so an empty list means that no bottles
  // are left there.
  const stored = async () =>
    (await orvix().cartSync.get(PROVIDENCE_ID)).data?.cart?.items?.map(({ quantity }) => quantity)
  expect(await stored()).toEqual([])
  const nextPage = new FakeProvidencePage(page.customerService)
  const nextPlacement = new OrderPlacement()
  vi.spyOn(orderPlacement(), 'findOrderOfClosedPage').mockImplementation((...order) =>
    nextPlacement.findOrderOfClosedPage(...order),
  )
  cartSender().resume()
  await nextPage.addProduct('vellorotta-barbera', 6)
  // Waits until the new page has saved its bottles. The stored cart was empty before, so without
  // this step the last check could pass on the old content.
  await expect.poll(stored).toEqual([6])
  // Completing the order empties the cart of the page, and the recovery then has to send an empty
  // cart to the store as well.
  await recoverUnansweredOrder(nextPage, PROVIDENCE_ID)
  await expect.poll(stored).toEqual([])
})
