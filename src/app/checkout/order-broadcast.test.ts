// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { Cart } from '../../models/cart'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { Checkout } from './checkout'
import type { ConfirmedOrder } from './checkout-flow'
import { OrderBroadcast } from './order-broadcast'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

/** A tab whose page has two bottles in its cart, and does not know yet who is signed in. */
function openTab() {
  const sdkCart = new Cart('delivery')
  const customerService = new CustomerWidgetService()
  const wine = { id: 'rioja', option: { option_id: 'rioja', merchant_id: 'a', price: 20 } }
  sdkCart.addProduct(wine, 2, true)
  const tab = new OrderBroadcast({ sdkCart, customerService })
  return { customerService, sdkCart, tab, line: sdkCart.getProductsList()[0]! }
}

test.each([
  { who: 'june', left: 0 },
  { who: 'ada', left: 2 },
])(
  'after June’s order in one tab, the tab of $who has $left of 2 bottles',
  async ({ who, left }) => {
    const receiving = openTab()
    const ordering = openTab()
    const order = {
      customer: { id: 'june' },
      backendAnswer: { order: { id: '1' } },
      lines: [ordering.line],
    }
    ordering.tab.announce(order as unknown as ConfirmedOrder)
    await new Promise(resolve => setTimeout(resolve, 50))
    receiving.customerService.updateCustomer({ id: who })
    await new Promise(resolve => setTimeout(resolve, 50))
    await expect.poll(() => receiving.sdkCart.numberOfItems()).toBe(left)
  },
)

test('only the ordered bottles leave the carts of other tabs', async () => {
  const backend = await startTestBackend()
  onTestFinished(() => backend.close())
  const page = await openFilledCheckout()
  const checkout = new Checkout(page, page)
  const tabs = [
    new FakeProvidencePage(page.customerService),
    new FakeProvidencePage(page.customerService),
  ] as const
  const [busy, loading] = tabs
  await busy.addProduct('vellorotta-barbera', 6)
  await busy.addProduct('torrebruna-crianza', 1)
  busy.sdkCart.gift_name = 'Ada'
  let finishLoading = () => {}
  loading.pendingCartLoad = new Promise<void>(resolve => {
    finishLoading = resolve
  })
  const ownBroadcast = new OrderBroadcast(page)
  for (const tab of tabs) new OrderBroadcast(tab)
  await checkout.enter()
  await checkout.orderPlacer.place()
  ownBroadcast.announce(page.confirmedOrder!)
  ownBroadcast.announce(page.confirmedOrder!)
  await expect
    .poll(() => busy.sdkCart.getProductsList())
    .toMatchObject([{ id: 'torrebruna-crianza' }])
  expect(busy.sdkCart.gift_name).toBe('Ada')
  // If a merchant's script moves our frame on its page, the browser loads the frame again. This tab has
  // already handled the order, so the reloaded frame doesn't remove the bottles a second time.
  const moved = new FakeProvidencePage(page.customerService)
  await moved.addProduct('vellorotta-barbera', 6)
  const movedBroadcast = new OrderBroadcast(moved)
  movedBroadcast.removeBottlesOfLastOrder()
  await new Promise(resolve => setTimeout(resolve, 10))
  expect(moved.sdkCart.numberOfItems()).toBe(6)
  // If this tab has not handled the last order yet, the ordered bottles leave its cart.
  sessionStorage.setItem('pellmora-ordered', 'an earlier order')
  movedBroadcast.removeBottlesOfLastOrder()
  await expect.poll(() => moved.sdkCart.isCartEmpty()).toBe(true)
  // The stored cart of this tab loads late, and still has the ordered bottles.
  await loading.addProduct('vellorotta-barbera', 6)
  finishLoading()
  await expect.poll(() => loading.sdkCart.isCartEmpty()).toBe(true)
})
