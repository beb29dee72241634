// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { Shopper, UnreliableCheckoutPage } from '../../../stand-ins/checkout-page'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { UnreliableStore } from '../../../stand-ins/unreliable-store'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../client/orvix'
import type { OfferType } from '../../client/records/search'
import { Placement, placement } from '../../models/placement'
import { missingAnswers } from '../../shopper/checkout/payment-answers'
import { Checkout } from './checkout'
import { completeLostOrder } from './lost-order'

/**
 * Simulates checkouts while requests get lost or take long, prices rise, and the shopper changes her order,
 * reloads the page and taps again. Nobody may get a second order, or another one than the screen showed.
 */

const CHECKOUTS = 500
/** In ms: by then every call is answered. */
const LONG = 400_000

const clock = new FakeClock()
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1_000)
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
/** Each page has its own `Placement`, which reads earlier orders from storage. */
let placements = new Placement()
placement.provide(
  () =>
    new Proxy(placements, {
      get: (_, name: keyof Placement) => placements[name].bind(placements),
    }),
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** How many checkouts had each fault. The benchmark shows these numbers, too. */
const wrong = { doubleOrders: 0, otherThanShown: 0, silentButtons: 0, noWay: 0 }
type Wrong = keyof typeof wrong

/** Simulates one shopper at the checkout, and answers the faults in the end. */
async function shop(seed: number): Promise<Wrong[]> {
  const chance = new SeededRandom(seed)
  const store = new UnreliableStore(chance, clock)
  orvix()._performAjaxCall = request => {
    const answer = store.answer(request)
    answer.catch(() => {}) // Some callers ignore the answer.
    return answer as never
  }
  const shopper = new Shopper(`${seed}`)
  const found = new Set<Wrong>()

  let page!: UnreliableCheckoutPage
  let checkout!: Checkout
  const open = (type: OfferType, bottles: [string, number][]) => {
    page = new UnreliableCheckoutPage(shopper, store)
    page.sdkCart.offer_type = type
    for (const [id, quantity] of bottles) page.addBottles(id, quantity)
    void completeLostOrder(page, 'store')
    proceed()
  }
  const proceed = () => {
    page.showsCart = false
    if (!shopper.loggedIn()) {
      shopper.setAddress(0)
      void completeLostOrder(page, 'store')
    }
    if (page.sdkCart.isCartEmpty()) page.addBottles('barbera', 1)
    checkout = new Checkout(page, page)
    void checkout.enter()
  }
  placements = new Placement()
  clock.dropTimers()
  open(chance.pick('delivery', 'pick_up', 'shipping'), [['barbera', 2]])

  const tap = async () => {
    const { isBusy, state } = checkout.placing
    if (!isBusy) {
      store.shownTotal = checkout.bill.total?.value
      store.hasChanged = false
      store.address = shopper.chosenAddressId
      store.insisted = state === 'unanswered'
    }
    const [tapped, at] = [checkout, page]
    await tapped.placing.place(state === 'unanswered')
    const isElsewhere = at.showsCart || tapped !== checkout
    const isExplained =
      tapped.problem || missingAnswers(tapped.form.answers).length || at.warning || isElsewhere
    if (!at.confirmed && !isExplained && !isBusy) found.add('silentButtons')
  }
  const actions: (() => unknown)[] = [
    tap,
    tap,
    () => [tap(), tap()],
    () => page.addBottles(chance.pick('barbera', 'rioja', 'cider'), chance.pick(0, 1, 2, 3)),
    () => checkout.form.tip?.choose(chance.pick(10, 15, 20), page.sdkCart.getSubTotal()),
    () => checkout.form.changeOfferTypeTo(chance.pick('delivery', 'pick_up', 'shipping')),
    () => shopper.setAddress(chance.pick(0, 1)),
    () => {
      shopper.chooseAddress(chance.pick(0, 1))
      return tap()
    },
    () => {
      page.temp_promo_code = chance.pick('TEN', 'GONE', 'BIG')
      if (chance.pick(true, false)) checkout.form.coupon.apply()
    },
    () => checkout.form.coupon.remove(),
    () => shopper.signOut(),
    () => store.spendElsewhere(chance.pick(5, 20)),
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
      placements = new Placement()
      open(offer_type, bottles)
    },
  ]
  for (let step = 0; step < 12 && !page.confirmed; step++) {
    if (page.showsCart) proceed()
    void chance.pick(...actions)()
    checkout.applyChanges()
    await clock.advance(chance.pick(0, 300, 1_500, 10_000, LONG))
    checkout.applyChanges()
  }

  await clock.advance(LONG)
  store.isReliable = true
  for (let count = 0; count < 6 && !page.confirmed; count++) {
    if (page.showsCart) proceed()
    if (checkout.checkoutError) void checkout.enter()
    // The shopper does what the messages ask her to do.
    page.temp_promo_code = ''
    if (page.sdkCart.promo_code !== 'TEN') checkout.form.coupon.remove()
    if (page.warning?.title === 'Schedule Delivery') page.warning.choices[0]?.action?.()
    if (page.sdkCart.isShipping() && !checkout.form.shippingOption)
      checkout.form.shippingOptionChanged(page.sdkCart.order.shippingOptions?.[0])
    checkout.applyChanges()
    await clock.advance(LONG)
    void tap()
    await clock.advance(LONG)
  }
  if (!page.confirmed) found.add('noWay')
  if (store.ordersNotAsShown) found.add('otherThanShown')
  if (store.unconfirmedCount > store.insistedOrders) found.add('doubleOrders')
  return [...found]
}

test('500 checkouts end in one order as shown, in spite of lost and late requests', async ({
  task,
}) => {
  const patterns: Record<string, Wrong[]> = {}
  for (let seed = 1; seed <= CHECKOUTS; seed++) {
    const found = await shop(seed)
    if (found.length) patterns[`checkout ${seed}`] = found
    for (const fault of found) wrong[fault]++
  }
  Object.assign(task.meta, { wrong })
  expect(patterns).toEqual({})
})
