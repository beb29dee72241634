import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { orvix } from '../client/orvix'
import { browserStorage } from '../tools/browser-storage'
import { Customer } from './customer'
import { OrderMemory } from './order-memory'
import { OrderPlacement } from './order-placement'

let backend: Backend
let orderPlacement: OrderPlacement
let ada: Customer
beforeEach(async () => {
  backend = await startTestBackend()
  orderPlacement = new OrderPlacement()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
})
// Removes the `navigator` stub, so that the locks of one test don't reach the next. The returned
// promise makes the test runner wait until the backend is closed.
afterEach(() => {
  vi.unstubAllGlobals()
  return backend.close()
})

/** The arguments with which Ada orders this many bottles. */
function orderArguments(quantity: number): Parameters<OrderPlacement['place']> {
  // Only the quantity varies. Two calls with the same number thus describe the same order, and
  // another number makes it a different one.
  const product = {
    product_id: 'vellorotta-barbera',
    option_id: 'vellorotta-barbera-750ml-pvd',
    merchant_id: PROVIDENCE_ID,
    price: 18.99,
    quantity,
    product_modifiers: [],
  }
  const customer = {
    id: ada.id!,
    phone_number: ada.phone_number!,
    payment_method: { nonce: 'visa-4242-12-2031' },
  }
  return [customer.id, customer, { offer_type: 'pick_up', products: [{ product }] }]
}

/** Installs a stand-in for `navigator.locks`, by which tabs know that one of them is ordering. */
function stubNavigatorLocks() {
  type Work = (lock: object | null) => Promise<unknown>
  const locked = new Map<string, Promise<unknown>>()
  // Like the real method, this takes the work either alone or after the options. In the first case
  // `given` is undefined, and `options` is the work.
  const request = async (name: string, ...[options, given]: [LockOptions, Work] | [Work]) => {
    const work = given ?? (options as Work)
    // Any options are taken to mean `ifAvailable`, the one option that `runInOneTab` passes: if
    // the lock is held, the work gets null at once instead of waiting.
    if (given && locked.has(name)) return work(null)
    // A loop, because several requests may wait for the same lock. When it is freed, the first to
    // wake takes it, and the others have to wait again.
    while (locked.has(name)) await locked.get(name)
    // Nothing is awaited between the check above and `locked.set`, so two requests can't both get
    // the lock. The deletion in `finally` runs later than `set`, even if the work ends at once.
    const done = Promise.resolve(work({ name })).finally(() => locked.delete(name))
    locked.set(name, done)
    await done
  }
  vi.stubGlobal('navigator', { locks: { request } })
}

/**
 * A function, because some tests replace `orderPlacement`: the state is then that of the new page.
 */
const getOrderingState = () => orderPlacement.getOrderingState(ada.id!, PROVIDENCE_ID)
/**
 * The newest order comes first. The list is missing until the store has an order, hence the empty
 * one.
 */
const placedOrders = () => backend.database.customers[0]!.orders.get(PROVIDENCE_ID) ?? []

test('while an order has no answer, further taps place no other order', async () => {
  // All three taps happen before any answer. The second repeats the first and shares its answer;
  // the third wants 3 bottles instead of 2 and is told to wait.
  const taps = [2, 2, 3].map(quantity => orderPlacement.place(...orderArguments(quantity)))
  expect(getOrderingState()).toBe('under way')
  const [one, two, other] = await Promise.all(taps)
  expect(one).toMatchObject({ result: 0 })
  expect(two).toBe(one)
  expect(other).toMatchObject({ result: 8, description: expect.stringContaining('wait') })
  expect(placedOrders()).toHaveLength(1)
  expect(await orderPlacement.place(...orderArguments(3))).toMatchObject({ result: 0 })
  expect(placedOrders()).toHaveLength(2)
})

test('the store gets the order as it was at the tap, also if the cart changes afterwards', async () => {
  const order = orderArguments(2)
  const answer = orderPlacement.place(...order)
  // Changes the very object that was passed to `place`, while the order is still under way. The
  // store must nevertheless get 2 bottles, not 5.
  order[2].products[0]!.product.quantity = 5
  await answer
  expect(placedOrders()[0]).toMatchObject({ single_product_orders: [{ quantity: 2 }] })
})

test('the same order from two tabs at once is placed once', async () => {
  stubNavigatorLocks()
  const tabs = [new OrderPlacement(), new OrderPlacement()]
  const answers = await Promise.all(tabs.map(tab => tab.place(...orderArguments(2))))
  // The first tab holds the lock, so the second gets its refusal at once and sends nothing.
  expect(answers.map(({ result }) => result)).toEqual([0, 8])
  expect(placedOrders()).toHaveLength(1)
  // The other tab's cart still has the ordered bottles, and the shopper taps "Place Order" there.
  const late = { result: 8, description: expect.stringContaining('has your last order') }
  // This tab still remembers that there was no confirmed order, but the device now has the id of
  // the first tab's order. The difference causes one refusal, after which the new id is remembered
  // and the next order goes through.
  expect(await tabs[1]!.place(...orderArguments(2))).toMatchObject(late)
  expect(placedOrders()).toHaveLength(1)
  expect(await tabs[1]!.place(...orderArguments(3))).toMatchObject({ result: 0 })
})

test('an order for which another tab waits does not count as unanswered and is not sent again', async () => {
  stubNavigatorLocks()
  // Without a history, the order is stored without `before`, so it isn't searched for. Otherwise
  // the search would find it, and it would not end up unanswered.
  backend.faults.refuse('getOrderHistory', { result: 1 })
  backend.faults.break('placeOrder', 'dropped')
  const held = backend.faults.holdAnswers('placeOrder')
  const order = new OrderPlacement().place(...orderArguments(2))
  await held.waitForRequests()
  expect(getOrderingState()).toBe('in another tab')
  const wait = { result: 8, description: expect.stringContaining('another window') }
  expect(await orderPlacement.orderAgain(...orderArguments(2))).toMatchObject(wait)
  held.releaseAll()
  await order
  // Once the first tab has freed the lock, the request that `checkIfUnattended` left waiting gets
  // it and marks the order. That takes a few turns, so the state is polled.
  await expect.poll(getOrderingState).toBe('unanswered')
})

test('an order whose answer is lost is found in the history', async () => {
  // Puts an order with the same lines into the history beforehand. The search has to leave it out
  // by its id and report the second one.
  await orderPlacement.place(...orderArguments(2))
  backend.faults.break('placeOrder', 'dropped')
  const answer = await orderPlacement.place(...orderArguments(2))
  expect(placedOrders()).toHaveLength(2)
  expect(answer).toMatchObject({ result: 0, data: { order: { id: placedOrders()[0]!.id } } })
  expect(getOrderingState()).toBe('ready')
})

test('old orders with deleted products in the history do no harm', async () => {
  const gone = [{ product: null, quantity: 1 }]
  const old = [
    { id: 'tasting', single_product_orders: null },
    { id: 'old', single_product_orders: gone },
  ]
  backend.database.customers[0]!.orders.set(PROVIDENCE_ID, old as never)
  expect(await orderPlacement.place(...orderArguments(2))).toMatchObject({ result: 0 })
  expect([placedOrders().length, getOrderingState()]).toEqual([3, 'ready'])
})

// The texts are JSON that was cut off, a record without `told`, and null. `getOrderingState` reads
// `told[0]`, so `told` has to be a list in each case.
test.each(['{"told":["cut o', '{}', 'null'])(
  'a broken record %s in the storage does not keep orders from being placed',
  text => {
    browserStorage.store(new OrderMemory(ada.id!, PROVIDENCE_ID).key, text)
    expect(getOrderingState()).toBe('ready')
  },
)

// The first answer is a success without an order id, the second has no `result`.
// `waitForOrderAnswer` treats both as no answer, which leads to the search.
test.each([{ result: 0 }, {}])(
  'after the answer %o, the placed order is found in the history',
  async emptyAnswer => {
    // Taken before the spy is installed, because the mock calls it: the store really gets the
    // order, and only its answer is replaced.
    const { placeOrder } = orvix()
    const send = vi.spyOn(orvix(), 'placeOrder')
    send.mockImplementation((...order) => placeOrder(...order).then(() => emptyAnswer as never))
    const answer = await orderPlacement.place(...orderArguments(2))
    send.mockRestore()
    expect(answer.data?.order.id).toBe(placedOrders()[0]!.id)
    expect(getOrderingState()).toBe('ready')
  },
)

test('an order that was interrupted by a reload is reported by only one tab', async () => {
  const held = backend.faults.holdAnswers('placeOrder')
  orderPlacement.place(...orderArguments(2))
  await held.waitForRequests()
  orderPlacement = new OrderPlacement()
  // This has to precede the stub: with locks, the first check of an order that this page hasn't
  // sent yields "in another tab".
  expect(getOrderingState()).toBe('unanswered')
  stubNavigatorLocks()
  const tabs = [orderPlacement, orderPlacement, new OrderPlacement()]
  const answers = await Promise.all(
    tabs.map(tab => tab.findOrderOfClosedPage(ada.id!, PROVIDENCE_ID)),
  )
  // If two tabs reported the order, it would count as two sales.
  expect(answers.map(answer => answer?.data?.order.id)).toEqual([
    placedOrders()[0]!.id,
    undefined,
    undefined,
  ])
  expect(await orderPlacement.findOrderOfClosedPage(ada.id!, PROVIDENCE_ID)).toBeUndefined()
})

test('while an order is unanswered, only `orderAgain` sends another', async () => {
  backend.faults.refuse('getOrderHistory', { result: 1 })
  backend.faults.break('placeOrder', 'dropped')
  const unknown = { result: 8, description: expect.stringContaining('do not know') }
  expect(await orderPlacement.place(...orderArguments(2))).toMatchObject(unknown)
  backend.faults.heal()
  // The history works again, but this doesn't help: `before` was missing when the order was sent,
  // so the order still can't be told from older ones.
  expect(await orderPlacement.place(...orderArguments(2))).toMatchObject(unknown)
  expect(placedOrders()).toHaveLength(1)
  expect(getOrderingState()).toBe('unanswered')
  expect(await orderPlacement.orderAgain(...orderArguments(2))).toMatchObject({
    result: 0,
  })
  expect([placedOrders().length, getOrderingState()]).toEqual([2, 'ready'])
})

test('the next day an unanswered order is forgotten if it is certainly not in the history', async () => {
  backend.faults.refuse('getOrderHistory', { result: 1 })
  backend.faults.break('placeOrder', 503)
  await orderPlacement.place(...orderArguments(2))
  backend.faults.heal()
  const { orders } = backend.database.customers[0]!
  const hoursAgo = new Date(Date.now() - 12 * 60 * 60_000).toISOString()
  // A day later the order is past the hour in which it counts as a retry, so it may be forgotten.
  // `sentAt` remains about now, so only listed orders dated more than 24 hours before now count as
  // old: 12 hours are too few, and a missing date never counts.
  const tomorrow = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 24 * 60 * 60_000)
  for (const [found, then] of [
    [[{ id: 'unknown' }], 'unanswered'],
    // This listed order seems 12 hours older than the unanswered one. They may still be the same order, if the
    // device's clock is wrong.
    [[{ id: 'recent', created_at: hoursAgo }], 'unanswered'],
    [[{ id: 'old', created_at: '2020-05-04T17:00:00Z' }], 'ready'],
  ] as const) {
    orders.set(PROVIDENCE_ID, found as never)
    await orderPlacement.findOrderOfClosedPage(ada.id!, PROVIDENCE_ID)
    expect(getOrderingState()).toBe(then)
  }
  tomorrow.mockRestore()
})

test('a slow search for an old order does not remove a newer order from the device', async () => {
  backend.faults.refuse('getOrderHistory', { result: 1 })
  backend.faults.break('placeOrder', 503)
  await orderPlacement.place(...orderArguments(2))
  backend.faults.heal()
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 60 * 60_000)
  const histories = backend.faults.holdAnswers('getOrderHistory')
  const answer = backend.faults.holdAnswers('placeOrder')
  const lookUp = new OrderPlacement().findOrderOfClosedPage(ada.id!, PROVIDENCE_ID)
  await histories.waitForRequests()
  const order = orderPlacement.orderAgain(...orderArguments(3))
  await histories.waitForRequests(2)
  // The newer request is answered first, so that `orderAgain` can store its 3 bottles. Only then
  // does the older search get its history, and what it concludes about the 2 bottles must not
  // touch the new record.
  histories.answerRequest(2)
  await answer.waitForRequests()
  histories.answerRequest(1)
  await lookUp
  expect(new OrderMemory(ada.id!, PROVIDENCE_ID).unansweredOrder?.lines).toEqual([
    '3 vellorotta-barbera',
  ])
  backend.faults.heal()
  expect(await order).toMatchObject({ result: 0 })
  later.mockRestore()
})

test('a device whose clock was days ahead does not forget an order that the store has', async () => {
  const hour = 60 * 60_000
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 72 * hour)
  const held = backend.faults.holdAnswers('placeOrder')
  void orderPlacement.place(...orderArguments(2))
  await held.waitForRequests()
  await expect.poll(() => placedOrders().length).toBe(1)
  // `Date.now()` is still mocked here, so this is 74 hours ahead, not 2: by the same wrong clock,
  // two hours have passed since the order.
  clock.mockReturnValue(Date.now() + 2 * hour)
  orderPlacement = new OrderPlacement()
  await orderPlacement.findOrderOfClosedPage(ada.id!, PROVIDENCE_ID)
  // The history was loaded before the order was sent, so `isUnansweredOrderMissing` goes by ids
  // and ignores dates. The listed order is neither an earlier nor a confirmed one, so the
  // unanswered order is kept.
  expect(getOrderingState()).toBe('unanswered')
  clock.mockRestore()
})

test('a shopper who orders something else is first told that the store has the last order', async () => {
  const held = backend.faults.holdAnswers('placeOrder')
  orderPlacement.place(...orderArguments(2))
  await held.waitForRequests()
  orderPlacement = new OrderPlacement()
  const refusal = { result: 8, description: expect.stringContaining('has your last order') }
  // The sequence matters: even "Order again" is refused the first time, since the shopper hasn't
  // yet read that the store has the 2 bottles. "Place Order" is refused after that too, and only
  // the next `orderAgain` sends the 3 bottles.
  for (const button of ['orderAgain', 'place'] as const)
    expect(await orderPlacement[button](...orderArguments(3))).toMatchObject(refusal)
  expect(placedOrders()).toHaveLength(1)
  const again = orderPlacement.orderAgain(...orderArguments(3))
  await held.waitForRequests(2)
  // Request 1 is the order from before the reload, and its answer stays held back.
  held.answerRequest(2)
  expect(await again).toMatchObject({ result: 0 })
})

test('the shopper is told when the browser has sent an order twice', async () => {
  const client = orvix()
  const send = client._performAjaxCall
  client._performAjaxCall = async request => {
    // Sends each POST twice and drops the first answer, so the store has two orders while the page
    // sees a single success.
    if (request.type === 'POST') await send(request)
    return send(request)
  }
  const answer = await orderPlacement.place(...orderArguments(2))
  client._performAjaxCall = send
  expect(placedOrders()).toHaveLength(2)
  expect(answer.data?.order.transaction_note).toContain('more than once')
})
