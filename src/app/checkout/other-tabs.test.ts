// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { AdasPage, adasPage } from '../../../stand-ins/adas-checkout'
import { openBackend } from '../../../stand-ins/open-backend'
import { Cart } from '../../models/cart'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { Checkout } from './checkout'
import type { ConfirmedOrder } from './checkout-shell'
import { OtherTabs } from './other-tabs'

// Both stores outlive a test within this file, so what one test leaves there would reach the pages
// of the next.
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

/** Another tab, whose page has two bottles in its cart and does not know yet who is here. */
function otherTab() {
  const sdkCart = new Cart('delivery')
  const customers = new CustomerWidgetService()
  const wine = { id: 'rioja', option: { option_id: 'rioja', merchant_id: 'a', price: 20 } }
  sdkCart.addProduct(wine, 2, true)
  const tab = new OtherTabs({ sdkCart, customers })
  return { customers, sdkCart, tab, line: sdkCart.getProductsList()[0]! }
}

test.each([
  { who: 'june', left: 0 },
  { who: 'ada', left: 2 },
])(
  'what june has ordered in one tab leaves $left of 2 bottles in the tab of $who',
  async ({ who, left }) => {
    const here = otherTab()
    const there = otherTab()
    // Only what `tell` reads is filled in, hence the cast below. The line comes from the other
    // cart, but has the same option and merchant ids as the one here.
    const order = { customer: { id: 'june' }, answer: { order: { id: '1' } }, lines: [there.line] }
    there.tab.tell(order as unknown as ConfirmedOrder)
    // Also a page that starts after the order was told.
    here.tab.catchUp()
    await new Promise(resolve => setTimeout(resolve, 50))
    here.customers.updateCustomer({ id: who })
    // For ada the count is 2 from the start, so the poll below would pass at once. This pause
    // gives a wrong removal time to show.
    await new Promise(resolve => setTimeout(resolve, 50))
    await expect.poll(() => here.sdkCart.numberOfItems()).toBe(left)
  },
)

test('what was ordered in one tab leaves the cart of the others, which keep all else', async () => {
  const backend = await openBackend()
  onTestFinished(() => backend.close())
  const shell = await adasPage()
  const checkout = new Checkout(shell, shell)
  // Both pages share the shell's customers, so `take` compares the order's customer with the same
  // shopper.
  const tabs = [new AdasPage(shell.customers), new AdasPage(shell.customers)] as const
  const [busy, loading] = tabs
  await busy.add('vellorotta-barbera', 6)
  await busy.add('torrebruna-crianza', 1)
  busy.sdkCart.gift_name = 'Ada'
  let arrive = () => {}
  // `take` awaits `storedCart` before it touches the cart, so this page holds the order back until
  // `arrive` is called.
  loading.storedCart = new Promise<void>(resolve => {
    arrive = resolve
  })
  const channel = new OtherTabs(shell)
  for (const tab of tabs) new OtherTabs(tab)
  await checkout.enter()
  await checkout.placing.place()
  channel.tell(shell.confirmed!)
  // The same order id again: `take` finds it in `known` and returns before it removes anything a
  // second time.
  channel.tell(shell.confirmed!)
  await expect
    .poll(() => busy.sdkCart.getProductsList())
    .toMatchObject([{ id: 'torrebruna-crianza' }])
  expect(busy.sdkCart.gift_name).toBe('Ada')
  // Moved in that moment: a frame's page that starts anew has the cart of before.
  const moved = new AdasPage(shell.customers)
  await moved.add('vellorotta-barbera', 6)
  const page = new OtherTabs(moved)
  page.catchUp()
  // The cart has 6 bottles already, so polling would prove nothing; the pause lets an unwanted
  // removal happen first.
  await new Promise(resolve => setTimeout(resolve, 10))
  expect(moved.sdkCart.numberOfItems()).toBe(6)
  // Only this stored value differs between the two `catchUp` calls: before it the 6 bottles stay,
  // after it they go.
  sessionStorage.setItem('pellmora-ordered', 'an earlier order')
  page.catchUp()
  await expect.poll(() => moved.sdkCart.isCartEmpty()).toBe(true)
  // Asked for before the order, and late.
  await loading.add('vellorotta-barbera', 6)
  // Called only after the bottles are in the cart, so the waiting `take` has lines to remove.
  arrive()
  await expect.poll(() => loading.sdkCart.isCartEmpty()).toBe(true)
})
