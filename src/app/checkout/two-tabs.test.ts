// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { FakeCustomerService, PageAtUnreliableStore } from '../../../stand-ins/fake-checkout'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { simulateTabs, Tab } from '../../../stand-ins/tab'
import { UnreliableStore } from '../../../stand-ins/unreliable-store'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../client/orvix'
import { OrderPlacement, orderPlacement } from '../../models/order-placement'
import { Checkout } from './checkout'
import type { ConfirmedOrder } from './checkout-flow'
import { OrderBroadcast } from './order-broadcast'
import { recoverUnansweredOrder } from './unanswered-order'

/** After this time every call has its answer, or has timed out. */
const SETTLING_MS = 400_000

/**
 * The store and `Date.now` both follow this one clock, so a wait of 400 seconds is simulated by
 * `advance`.
 */
const clock = new FakeClock()
simulateTabs()
// One test runs 300 shoppers with 32 steps each, which needs far more than the usual time limit.
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
// Whatever method of the tracker is called, it does nothing.
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
orderPlacement.provide(
  () =>
    new Proxy({} as OrderPlacement, {
      // Both tabs run in the same module, so a shared placement would let one tab know at once
      // what the other is doing. Each access goes to the placement of the tab that is current at
      // that moment. `bind` keeps `this` on that placement, not on the proxy.
      get: (_, name: keyof OrderPlacement) => {
        const { orderPlacement: own } = Tab.current as CartTab
        return own[name].bind(own)
      },
    }),
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** A tab in which the shopper is at the checkout. */
class CartTab extends Tab {
  readonly orderPlacement = new OrderPlacement()
  /** Whether a message had warned the shopper of a second order when they last tapped "Place Order". */
  isSecondOrderExpected = false
  page!: PageAtUnreliableStore
  private checkout?: Checkout

  constructor(shopper: FakeCustomerService, store: UnreliableStore) {
    super()
    this.run(() => {
      this.page = new PageAtUnreliableStore(shopper, store)
      this.page.sdkCart.offer_type = 'pick_up'
      // After an order, a new page begins with an empty cart.
      if (!store.orders.length) this.page.addBottles('barbera', 2)
      const others = new OrderBroadcast(this.page)
      const { page } = this
      // Records the id of every order that this page confirms, for the check on double
      // confirmations, and then tells the other tabs.
      page.showAndAnnounceOrder = (order: ConfirmedOrder) => {
        store.confirmedIds.push(order.backendAnswer.order.id)
        others.announce(order)
      }
      // Not awaited, so the shopper can already tap in this tab while it still looks for the order
      // of a closed one.
      void recoverUnansweredOrder(page, 'store')
      this.redraw()
    })
  }

  redraw() {
    this.run(() => {
      // An emptied cart ends the checkout. If bottles come back, the next redraw starts a new one.
      if (this.page.sdkCart.isCartEmpty()) this.checkout = undefined
      else if (!this.checkout) {
        this.checkout = new Checkout(this.page, this.page)
        void this.checkout.enter()
      }
      this.checkout?.reactToChanges()
      if (this.checkout?.checkoutError) void this.checkout.enter()
    })
  }

  tapPlaceOrder() {
    const { checkout } = this
    if (!checkout || checkout.orderPlacer.isBusy) return
    const again = checkout.orderPlacer.orderingState === 'unanswered'
    // Must be read before `place`, which may change the state and the notice that the shopper saw
    // when tapping.
    this.isSecondOrderExpected = again || checkout.form.notice.includes('has your last order')
    void checkout.orderPlacer.place(again)
  }
}

/** Simulates a shopper who orders the same cart in two tabs, and returns what has gone wrong. */
async function simulateShopper(seed: number): Promise<string[]> {
  const chance = new SeededRandom(seed)
  const store = new UnreliableStore(chance, clock)
  orvix()._performAjaxCall = request => {
    // Set before `store.answer`, so that the store knows, while it handles the order, whether this
    // shopper was warned.
    if (request.url.endsWith('transactions.json'))
      store.wasPreviousOrderUnanswered = (Tab.current as CartTab).isSecondOrderExpected
    const answer = store.answer(request)
    // Marks a refusal as handled, so that an answer nobody waits for doesn't fail the run. The
    // caller still gets the original promise with its refusal.
    answer.catch(() => {})
    return answer as never
  }
  const shopper = new FakeCustomerService(`${seed}`)
  const tabs = [new CartTab(shopper, store), new CartTab(shopper, store)]
  const tapInTab = (tabIndex: number) => tabs[tabIndex]!.run(() => tabs[tabIndex]!.tapPlaceOrder())
  const reload = async (tabIndex: number) => {
    tabs[tabIndex]!.close()
    await clock.advance(100)
    tabs[tabIndex] = new CartTab(shopper, store)
  }
  for (let step = 0; step < 20; step++) {
    // `tapInTab` is listed three times to make a tap more likely than a reload.
    await chance.pick(tapInTab, tapInTab, tapInTab, reload)(chance.pick(0, 1))
    // Short waits leave calls under way during the next step, and the longest lets them all
    // finish.
    await clock.advance(chance.pick(0, 3, 100, 300, 1_500, 10_000, SETTLING_MS))
    for (const tab of tabs) tab.redraw()
  }
  // From here on the connection is good. The taps alternate between the tabs, six in each, so an
  // order that can still go through gets its chance.
  store.isReliable = true
  for (let step = 0; step < 12; step++) {
    await clock.advance(SETTLING_MS)
    for (const tab of tabs) tab.redraw()
    await clock.advance(SETTLING_MS)
    tapInTab(step % 2)
  }
  // Read before the tabs close, while their pages still stand as the shopper would see them.
  const hasBottlesLeft = tabs.some(({ page }) => !page.sdkCart.isCartEmpty())
  for (const tab of tabs) tab.close()
  // Repeats that the store counts separately are no fault: with 3 orders and 2 repeats, 3 - 2 = 1
  // passes. Confirmed ids `a, a` make a set of 1 against a list of 2, which is a fault.
  return [
    store.orders.length - store.repeatedOrderCount > 1 && 'ordered twice',
    new Set(store.confirmedIds).size < store.confirmedIds.length && 'confirmed twice',
    hasBottlesLeft && 'still in a cart',
  ].filter(fault => fault !== false)
}

test('nobody gets a second order by ordering in two tabs over a bad connection', async () => {
  const faults: Record<string, string[]> = {}
  for (let seed = 1; seed <= 300; seed++) {
    // One shopper after another, because they share the clock, the current tab and the ajax call.
    // The seed in the result names the run to repeat.
    const found = await simulateShopper(seed)
    if (found.length) faults[`shopper ${seed}`] = found
  }
  expect(faults).toEqual({})
})
