// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { FakeCustomerService, PageAtUnreliableStore } from '../../../stand-ins/fake-checkout'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { UnreliableStore } from '../../../stand-ins/unreliable-store'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../client/orvix'
import type { OfferType } from '../../client/records/search'
import { OrderPlacement, orderPlacement } from '../../models/order-placement'
import { getMissingAnswers } from '../../shopper/checkout/checkout-form-answers'
import { Checkout } from './checkout'
import { recoverUnansweredOrder } from './unanswered-order'

/**
 * Simulates checkouts in which requests get lost or take long, prices rise, and the shopper changes the
 * order, reloads the page and taps again. No shopper may get a second order, or another order than the screen
 * has shown.
 */

const CHECKOUT_COUNT = 500
/** After this time every call has its answer, or has timed out. */
const SETTLING_MS = 400_000

const clock = new FakeClock()
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
/**
 * Each reload of the page begins with a new `OrderPlacement`, which has to find out what became of earlier
 * orders.
 */
let currentOrderPlacement = new OrderPlacement()
orderPlacement.provide(
  () =>
    new Proxy(currentOrderPlacement, {
      get: (_, name: keyof OrderPlacement) =>
        currentOrderPlacement[name].bind(currentOrderPlacement),
    }),
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * How many checkouts had each fault. `npm run bench` shows these numbers, too. A tap on "Place Order" counts
 * as unexplained if it had no effect and no message said why.
 */
const faultCounts = { doubleOrders: 0, wrongOrders: 0, unexplainedTaps: 0, neverOrdered: 0 }
type Fault = keyof typeof faultCounts

/** Simulates one shopper at the checkout, and returns the faults that this shopper has met. */
async function simulateCheckout(seed: number): Promise<Fault[]> {
  const chance = new SeededRandom(seed)
  const store = new UnreliableStore(chance, clock)
  orvix()._performAjaxCall = request => {
    const answer = store.answer(request)
    answer.catch(() => {}) // Vitest would report failures that no caller handles.
    return answer as never
  }
  const shopper = new FakeCustomerService(`${seed}`)
  const found = new Set<Fault>()

  let page!: PageAtUnreliableStore
  let checkout!: Checkout
  const open = (type: OfferType, bottles: [string, number][]) => {
    page = new PageAtUnreliableStore(shopper, store)
    page.sdkCart.offer_type = type
    for (const [id, quantity] of bottles) page.addBottles(id, quantity)
    void recoverUnansweredOrder(page, 'store')
    proceed()
  }
  const proceed = () => {
    page.showsCart = false
    if (!shopper.loggedIn()) {
      shopper.setCustomerWithAddress(0)
      void recoverUnansweredOrder(page, 'store')
    }
    if (page.sdkCart.isCartEmpty()) page.addBottles('barbera', 1)
    checkout = new Checkout(page, page)
    void checkout.enter()
  }
  currentOrderPlacement = new OrderPlacement()
  clock.dropTimers()
  open(chance.pick('delivery', 'pick_up', 'shipping'), [['barbera', 2]])

  const tapPlaceOrder = async () => {
    const { isBusy, orderingState } = checkout.orderPlacer
    if (!isBusy) {
      store.shownTotal = checkout.bill.totalLine?.value
      store.hasBillChanged = false
      store.chosenAddressId = shopper.chosenAddressId
      store.wasPreviousOrderUnanswered = orderingState === 'unanswered'
    }
    const [usedCheckout, usedPage] = [checkout, page]
    await usedCheckout.orderPlacer.place(orderingState === 'unanswered')
    const hasMoved = usedPage.showsCart || usedCheckout !== checkout
    const isExplained =
      usedCheckout.shownProblem ||
      getMissingAnswers(usedCheckout.form.formAnswers).length ||
      usedPage.warning ||
      hasMoved
    if (!usedPage.confirmedOrder && !isExplained && !isBusy) found.add('unexplainedTaps')
  }
  const actions: (() => unknown)[] = [
    tapPlaceOrder,
    tapPlaceOrder,
    () => [tapPlaceOrder(), tapPlaceOrder()],
    () => page.addBottles(chance.pick('barbera', 'rioja', 'cider'), chance.pick(0, 1, 2, 3)),
    () => checkout.form.tip?.choose(chance.pick(10, 15, 20), page.sdkCart.getSubTotal()),
    () => checkout.form.changeOfferTypeTo(chance.pick('delivery', 'pick_up', 'shipping')),
    () => shopper.setCustomerWithAddress(chance.pick(0, 1)),
    () => {
      shopper.chooseAddress(chance.pick(0, 1))
      return tapPlaceOrder()
    },
    () => {
      page.temp_promo_code = chance.pick('TEN', 'GONE', 'BIG')
      if (chance.pick(true, false)) checkout.form.coupon.apply()
    },
    () => checkout.form.coupon.remove(),
    () => shopper.signOut(),
    () => store.spendStoreCredit(chance.pick(5, 20)),
    () => store.raisePrices(),
    () =>
      checkout.form.shippingOptionChanged(page.sdkCart.order.shippingOptions?.[chance.pick(0, 1)]),
    () =>
      checkout.form.setOrderOptions(checkout.form.extras.tOptions.slice(0, chance.pick(0, 1, 2))),
    () => chance.pick(...(page.warning?.choices ?? [{ action() {} }])).action?.(),
    () => checkout.checkoutError && checkout.enter(),
    () => {
      const { offer_type } = page.sdkCart
      const bottles = page.sdkCart.getProductsList().map(line => [line.id, line.quantity] as never)
      clock.dropTimers()
      currentOrderPlacement = new OrderPlacement()
      open(offer_type, bottles)
    },
  ]
  for (let step = 0; step < 12 && !page.confirmedOrder; step++) {
    if (page.showsCart) proceed()
    void chance.pick(...actions)()
    checkout.reactToChanges()
    await clock.advance(chance.pick(0, 300, 1_500, 10_000, SETTLING_MS))
    checkout.reactToChanges()
  }

  await clock.advance(SETTLING_MS)
  store.isReliable = true
  for (let count = 0; count < 6 && !page.confirmedOrder; count++) {
    if (page.showsCart) proceed()
    if (checkout.checkoutError) void checkout.enter()
    // The shopper corrects what still prevents the order, like a wrong promo code.
    page.temp_promo_code = ''
    if (page.sdkCart.promo_code !== 'TEN') checkout.form.coupon.remove()
    if (page.warning?.title === 'Schedule Delivery') page.warning.choices[0]?.action?.()
    if (page.sdkCart.isShipping() && !checkout.form.shippingOption)
      checkout.form.shippingOptionChanged(page.sdkCart.order.shippingOptions?.[0])
    checkout.reactToChanges()
    await clock.advance(SETTLING_MS)
    void tapPlaceOrder()
    await clock.advance(SETTLING_MS)
  }
  if (!page.confirmedOrder) found.add('neverOrdered')
  if (store.wrongOrderCount) found.add('wrongOrders')
  if (store.unconfirmedCount > store.repeatedOrderCount) found.add('doubleOrders')
  return [...found]
}

test('over a bad connection, each of 500 shoppers gets exactly the order on the screen', async ({
  task,
}) => {
  const patterns: Record<string, Fault[]> = {}
  for (let seed = 1; seed <= CHECKOUT_COUNT; seed++) {
    const found = await simulateCheckout(seed)
    if (found.length) patterns[`checkout ${seed}`] = found
    for (const fault of found) faultCounts[fault]++
  }
  Object.assign(task.meta, { faultCounts })
  expect(patterns).toEqual({})
})
