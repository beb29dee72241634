// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { beforeEach, expect, test } from 'vitest'
import { Cart } from '../../models/cart'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import type { ConfirmedOrder } from './checkout-shell'
import { OtherTabs } from './other-tabs'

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
    const order = { customer: { id: 'june' }, answer: { order: { id: '1' } }, lines: [there.line] }
    there.tab.tell(order as unknown as ConfirmedOrder)
    // Also a page that starts after the order was told.
    here.tab.catchUp()
    await new Promise(resolve => setTimeout(resolve, 50))
    here.customers.updateCustomer({ id: who })
    await new Promise(resolve => setTimeout(resolve, 50))
    await expect.poll(() => here.sdkCart.numberOfItems()).toBe(left)
  },
)
