// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { type FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { register } from '../../bridge/remote-function'
import { Cart } from '../../models/cart'
import { getMissingAnswers } from '../../shopper/checkout/checkout-form-answers'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { onAnyChange } from '../../tools/changes'
import { formatMoney } from '../../tools/money'
import { Checkout } from './checkout'

/**
 * Runs a `Checkout` against a fake backend and checks which orders reach the store's database,
 * which notice the shopper reads and what stays in the cart. Each test enters the checkout, then
 * taps "Place Order" by calling `orderPlacer.place()`. To change something at an exact moment, a
 * test holds back an answer with `holdAnswers`, waits until the request has arrived, makes the
 * change and releases the answer. Backend, page and checkout are created anew before each test, so
 * no order or fault is carried over.
 */
let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
beforeEach(async () => {
  backend = await startTestBackend()
  page = await openFilledCheckout()
  checkout = new Checkout(page, page)
})
// The clock is restored here and not in the test that fakes it, so that a failure halfway through
// doesn't leave later tests with a fake `Date`. Returning the result lets Vitest wait for the
// backend to close.
afterEach(() => {
  vi.useRealTimers()
  return backend.close()
})

/**
 * Looks into the store's database and not at the screen, so an order counts even if its answer
 * never reached the shopper. Without an entry for this store, the list is empty.
 */
const placedOrders = () => backend.database.customers[0]!.orders.get(PROVIDENCE_ID) ?? []

/** Expects that no order was placed, and that the notice says why. */
function expectNotOrdered(reason: string) {
  // One comparison of both values makes a failure show the notice and the number of orders
  // together.
  expect([checkout.form.notice, placedOrders().length]).toEqual([
    expect.stringContaining(reason),
    0,
  ])
}

/** Does for 100 ms what the payment's screen does: calls `reactToChanges` whenever it is drawn. */
async function simulateRedraws() {
  // The pauses let a load that one redraw has started go on before the next redraw. A single call
  // would not show a notice that disappears only later.
  for (let count = 0; count < 10; count++) {
    checkout.reactToChanges()
    await new Promise(resolve => setTimeout(resolve, 10))
  }
}

test('three taps on "Place Order" place only one order', async () => {
  await checkout.enter()
  // Total and time have to be there before the first tap. They are part of what `place` compares,
  // so if they came later, the order would count as changed.
  expect(checkout.bill.totalLine?.value).toMatch(/^\$\d+\.\d\d$/)
  expect(checkout.form.scheduleTime).toBeDefined()
  page.temp_promo_code = ' ' // Does not count as a typed code.
  // The taps are not awaited one by one. The first sets `isPlacing` before it waits for anything,
  // so the other two find `isBusy` true and return at once.
  const taps = [
    checkout.orderPlacer.place(),
    checkout.orderPlacer.place(),
    checkout.orderPlacer.place(),
  ]
  await Promise.all(taps)
  expect([checkout.form.notice, checkout.checkoutError]).toEqual(['', ''])
  expect(placedOrders()).toHaveLength(1)
  expect(page.confirmedOrder!.lines).toMatchObject([{ id: 'vellorotta-barbera', quantity: 6 }])
  expect([page.itemCountAfterOrder, page.sdkCart.numberOfItems()]).toEqual([6, 0])
})

test('an order to which another window has added a bottle needs a second tap', async () => {
  await checkout.enter()
  // The tap loads a new bill, whose total includes the second wine and so differs from the total
  // that the shopper saw. The next tap compares with the new total and goes through.
  await page.addProduct('torrebruna-crianza', 1)
  await checkout.orderPlacer.place()
  expectNotOrdered('has changed')
  await checkout.orderPlacer.place()
  expect(placedOrders()[0]?.single_product_orders).toHaveLength(2)
})

// Each row changes only the store's data. The cart stays the same, so nothing but the total of the
// new bill can reveal the change.
test.each<[string, (shop: Backend['database'], option: string) => void]>([
  [
    'a discount has ended',
    (shop, id) => {
      shop.getOption('vellorotta-barbera', id).quantityDiscounts = []
    },
  ],
  [
    'a price has risen',
    (shop, id) => {
      // The database counts in cents: `1_00` raises the price by one dollar.
      shop.getOption('vellorotta-barbera', id).price += 1_00
    },
  ],
  [
    'store credit has been spent on another device',
    ({ customers: [ada] }) => ada!.storeCredits.set(PROVIDENCE_ID, 0),
  ],
])('when %s, the order waits until the shopper has seen the new total', async (_, happen) => {
  // The credit has to be loaded and switched on before the checkout is entered. If the first total
  // didn't include it, spending it elsewhere would change nothing.
  backend.database.customers[0]!.storeCredits.set(PROVIDENCE_ID, 20_00)
  await page.customerService.getMerchantRelatedInfo({ id: PROVIDENCE_ID })
  page.customerService.setStoreCredit(true)
  await checkout.enter()
  const before = checkout.bill.totalLine?.value
  happen(backend.database, page.sdkCart.getProductsList()[0]!.option.option_id)
  await checkout.orderPlacer.place()
  expectNotOrdered('has changed')
  const shown = checkout.bill.totalLine?.value
  expect(shown).not.toBe(before)
  await checkout.orderPlacer.place()
  // It isn't enough that the total is a new one: the order has to cost exactly what the screen
  // showed after the first tap.
  expect(shown).toBe(formatMoney(placedOrders()[0]?.total_amount))
})

test('a pick-up time that has come near is shown as "Now" before it is ordered', async () => {
  await checkout.enter()
  const times: unknown[] = []
  // Does what the payment's screen does after each change.
  const stop = onAnyChange(() => {
    checkout.reactToChanges()
    times.push(checkout.form.scheduleTime?.date)
  })
  // A pick-up within the next 3,700 seconds is shown as "Now". The chosen time is 3,700.2 seconds
  // away, so it becomes "Now" while the new bill is loading.
  vi.useFakeTimers({ toFake: ['Date'] })
  // Only `Date` is faked, so the clock stands still while requests and timeouts go on. The start
  // is 200 ms beyond the limit until `setSystemTime` moves the clock by just these 200 ms.
  const start = new Date(Date.now() + 3_700_000 + 200)
  checkout.form.orderTimes.choose({ start, end: start })
  const bill = backend.faults.holdAnswers('getTotal')
  const order = checkout.orderPlacer.place()
  await bill.waitForRequests()
  // The request for the bill has arrived, so the tap has already noted the order with its old
  // time. "Now" must not appear before that, or there would be no difference to find.
  expect(times).not.toContain('Now')
  vi.setSystemTime(Date.now() + 200)
  await expect.poll(() => times).toContain('Now')
  stop()
  bill.releaseAll()
  await order
  expectNotOrdered('has changed')
})

test('the notice why an order was not placed stays when a new bill comes', async () => {
  page.setOfferType('delivery')
  // The first request for the store's extras, like a gift bag, fails. The second one is answered late.
  backend.faults.refuse('getOrderOptions', { result: 1 })
  await checkout.enter()
  backend.faults.heal()
  const extras = backend.faults.holdAnswers('getOrderOptions')
  const stop = onAnyChange(() => checkout.reactToChanges())
  await page.addProduct('torrebruna-crianza', 1)
  await checkout.orderPlacer.place()
  expectNotOrdered('has changed')
  // The tap is already over and its notice is set. Only now do the extras arrive, and the redraws
  // give another bill time to load.
  extras.releaseAll()
  await expect.poll(() => checkout.form.extras.tOptions.length).toBeGreaterThan(0)
  await simulateRedraws()
  stop()
  // Without this check, the notice might still be there merely because the new bill had not come
  // yet.
  expect(checkout.bill.isCurrent).toBe(true)
  expectNotOrdered('has changed')
})

test('a shopper who leaves the checkout during an order reads that the order failed', async () => {
  // The whole page is searched repeatedly, because `place` shows its alerts in the background and
  // doesn't wait for them.
  const alert = () => expect.poll(() => document.body.textContent)
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 20, description: 'The card was declined.' })
  const held = backend.faults.holdAnswers('placeOrder')
  const order = checkout.orderPlacer.place()
  await held.waitForRequests()
  checkout.leave()
  held.releaseAll()
  await order
  await alert().toContain('The card was declined.')

  // `place` does nothing in a checkout that the shopper has left, so the second half needs a new
  // one.
  checkout = new Checkout(page, page)
  await checkout.enter()
  const early = checkout.orderPlacer.place()
  // The shopper leaves while the tap is still waiting for its first check. Nothing has been sent,
  // so the alert says that the shopper left too early, not that the store refused. It appears only
  // because the cart still holds bottles.
  checkout.leave()
  await early
  await alert().toContain('Your order has not been placed')
})

test('a shopper who signs out during an order reads that the order was refused', async () => {
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 20, description: 'No money on that card.' })
  const held = backend.faults.holdAnswers('placeOrder')
  const order = checkout.orderPlacer.place()
  await held.waitForRequests()
  await page.customerService.logout()
  // Lets the checkout react to the missing account while the order is still on its way. The
  // refusal that follows has to reach the shopper outside the form.
  await simulateRedraws()
  held.releaseAll()
  await order
  await expect.poll(() => document.body.textContent).toContain('No money on that card.')
  expect(page.showsCart).toBe(true)
})

test('after a lost answer only "Order Again" sends another order', async () => {
  await checkout.enter()
  backend.faults.refuse('getOrderHistory', { result: 1 })
  // The store takes this order, but its answer is lost. The order history is refused as well, so
  // it can't settle whether the order arrived.
  backend.faults.break('placeOrder', 'dropped')
  await checkout.orderPlacer.place()
  backend.faults.heal()
  // The connection works again, yet a plain tap sends nothing: the count stays at 1 until
  // `place(true)` says that the shopper wants another order.
  await checkout.orderPlacer.place()
  expect([checkout.orderPlacer.orderingState, placedOrders().length]).toEqual(['unanswered', 1])
  await checkout.orderPlacer.place(true)
  expect([checkout.orderPlacer.orderingState, placedOrders().length]).toEqual(['ready', 2])
})

test('an order is held back if a bottle is added while the shopper confirms Apple Pay', async () => {
  await checkout.enter()
  const ada = page.customerService.getCustomer()!
  ada.cardChoice.val = 'applePay'
  // `place` calls this after its first check has passed, so only the check after the confirmation
  // can notice the bottle. That one starts with the bottle already in the cart, and finds the
  // change by the new total.
  const addApplePayCard = async () => {
    await page.addProduct('torrebruna-crianza', 1)
    ada.cardChoice.val = ada.creditCards[0]!.token
  }
  Object.assign(page, { cardActions: { addApplePayCard } })
  await checkout.orderPlacer.place()
  expectNotOrdered('has changed')
})

test('an order never goes to the previous address while a new one is being saved', async () => {
  const ada = { ...page.customerService.getCustomer()! }
  const home = { ...ada.default_address, id: 'home' }
  const work = { ...home, id: 'work', street_address: '1 Main Street' }
  const customerService = new CustomerWidgetService()
  customerService.updateCustomer(ada)
  Object.assign(page, { customerService })
  page.setOfferType('delivery')
  let isRefused = true
  // Answers the request to save an address: refuses it in the first round, later takes 300 ms for
  // `home` and saves `work` without delay.
  register('Cart_editDeliveryAddress', async ({ address }) => {
    if (isRefused) throw new Error('Not now.')
    if (address.id === 'home') await new Promise(resolve => setTimeout(resolve, 300))
    customerService.updateCustomer({ ...ada, default_address: address })
  })
  // The rejection is swallowed because Vitest would report it as unhandled. The order learns of
  // the failed save through `waitUntilSaved`.
  const choose = (address: typeof home) =>
    void customerService.changeDeliveryAddress(ada, address).catch(() => {})
  await checkout.enter()
  // First the save fails. Then `work` is saved during the tap, so the address is no longer the one
  // that was tapped. Last, `home` is still being saved, and the order must not go to `work`
  // meanwhile.
  for (const reason of ['not been saved', 'has changed', 'has changed']) {
    choose(work)
    const order = checkout.orderPlacer.place()
    // In the last round, `work` is already saved, and the shopper changes to `home` while the order waits.
    if (checkout.form.customer.default_address?.id === 'work') choose(home)
    await order
    expectNotOrdered(reason)
    isRefused = false
  }
  await checkout.orderPlacer.place()
  const [sent] = backend.requests.filter(({ operation }) => operation === 'placeOrder')
  expect(sent?.parameters.customer).toMatchObject({
    address: { street_address: home.street_address },
  })
})

test('an order waits until the shopper’s changed address is saved', async () => {
  page.setOfferType('delivery')
  await checkout.enter()
  const held = backend.faults.holdAnswers('editDeliveryAddress')
  const ada = page.customerService.getCustomer()!
  void page.customerService.changeDeliveryAddress(ada, ada.default_address!, { apt: '4B' })
  await held.waitForRequests()
  const order = checkout.orderPlacer.place()
  // Gives an order that didn't wait the time to reach the store. Straight after the tap, a count
  // of 0 would prove nothing.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(placedOrders()).toHaveLength(0)
  held.releaseAll()
  await order
  expectNotOrdered('has changed')
})

test('bottles that are added during an order stay in the cart', async () => {
  await checkout.enter()
  const held = backend.faults.holdAnswers('placeOrder')
  const order = checkout.orderPlacer.place()
  await held.waitForRequests()
  await page.addProduct('vellorotta-barbera', 8)
  await page.addProduct('torrebruna-crianza', 1)
  held.releaseAll()
  await order
  expect(page.confirmedOrder).toBeDefined()
  // The 8 above is the line's new quantity, not 8 more. The order takes away its 6 bottles, which
  // leaves 2, and the wine that was not ordered keeps its 1.
  expect(page.sdkCart.getProductsList().map(({ quantity }) => quantity)).toEqual([2, 1])
})

test('an order is not sent while the payment form lacks an answer', async () => {
  await checkout.enter()
  page.temp_promo_code = 'WELCOME'
  await checkout.getTotal()
  await checkout.orderPlacer.place()
  expect(checkout.form.notice).toContain('unapplied Promo Code')
  // The promo code is still not applied, but a missing answer takes precedence. It is marked on
  // its row and gets no notice, so the notice becomes empty again.
  page.customerService.getCustomer()!.cardChoice = { type: null, val: null } as never
  await checkout.orderPlacer.place()
  expect([checkout.form.notice, placedOrders().length]).toEqual(['', 0])
  expect(getMissingAnswers(checkout.form.formAnswers)).toEqual(['payment'])
})

test('an order without a shipping option is not placed', async () => {
  page.setOfferType('shipping')
  const price_descriptors = [{ key: 'total_amount', title: 'Total', value: '$113.94' }]
  // The bill has a total like any other, so only the lack of shipping options can stop the order.
  const data = { price_descriptors, shipping_options: null }
  backend.faults.answerWith('getTotal', { result: 0, data })
  await checkout.enter()
  await checkout.orderPlacer.place()
  expectNotOrdered('no way to ship')
})

test('a new price is shown before the shopper pays it', async () => {
  await checkout.enter()
  const { option } = page.sdkCart.getProductsList()[0]!
  const bill = backend.faults.holdAnswers('getTotal')
  const order = checkout.orderPlacer.place()
  await bill.waitForRequests()
  backend.database.getOption('vellorotta-barbera', option.option_id).price += 1_00
  // Has to be set up before the bill is released: as soon as the bill shows another total for the
  // same cart, the new prices are requested.
  const prices = backend.faults.holdAnswers('merchants.search')
  bill.releaseAll()
  await prices.waitForRequests()
  // While the new prices load, the shopper changes to pick-up, which replaces the cart. The new cart has to
  // get the new prices.
  page.sdkCart = Cart.fromOldCart('pick_up', page.sdkCart)
  prices.releaseAll()
  await order
  await simulateRedraws()
  // The general "has changed" text is used only if there is no notice yet, so the more exact one
  // about the price stays.
  expect(checkout.form.notice).toContain('The price of')
  expect(page.sdkCart.getProductsList()[0]?.price).toBe(19.99)
  await checkout.orderPlacer.place()
  expect([checkout.form.notice, placedOrders().length]).toEqual(['', 1])
})

test('if the store refuses an order because of its time, new times are loaded', async () => {
  await checkout.enter()
  backend.faults.refuse('placeOrder', { result: 14, description: 'We are closed then.' })
  const asked = () => backend.requests.filter(({ operation }) => operation === 'getPickupDays')
  const before = asked().length
  await checkout.orderPlacer.place()
  await simulateRedraws()
  // Exactly one more request: the redraws must neither load the times over and over nor remove the
  // store's own explanation.
  expect([checkout.form.notice, asked().length]).toEqual(['We are closed then.', before + 1])
})
