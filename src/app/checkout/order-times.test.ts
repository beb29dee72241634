// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { type FakeProvidencePage, openFilledCheckout } from '../../../stand-ins/filled-checkout'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { getOneHourWindow } from '../../shopper/checkout/schedule'
import { Checkout } from './checkout'

/**
 * Checks which pick-up time is shown and ordered when the device's clock differs from the store's,
 * or when time passes before the order. There are two clocks: the backend reads `storeTime`, and
 * the app reads the faked `Date`. Neither moves by itself, so a test lets time pass by calling
 * `setClocks` again.
 */
let backend: Backend
let page: FakeProvidencePage
let checkout: Checkout
let storeTime: Date

/** The store's clock, and how many hours the shopper's device is ahead of it. The store is open from 10 to 21. */
function setClocks(time: string, hoursAhead = 0) {
  storeTime = new Date(`2027-01-04T${time}:00`)
  // With `setClocks('16:10', -3)`, the store has 16:10 and the device shows 13:10.
  vi.setSystemTime(+storeTime + hoursAhead * 3_600_000)
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  setClocks('16:10')
  // `now` is a function, so a later `setClocks` also reaches the running backend. The clocks must
  // be set before this line, as `storeTime` has no value until then.
  backend = await startTestBackend({ now: () => storeTime })
  page = await openFilledCheckout()
  checkout = new Checkout(page, page)
})
afterEach(() => {
  vi.useRealTimers()
  return backend.close()
})

const sentOrders = () =>
  backend.requests
    .filter(({ operation }) => operation === 'placeOrder')
    .map(({ parameters }) => parameters.order as { pickup_window?: { start: string } })

/**
 * Takes the day of January 2027 and the time: `04T18:00` gives the hour from 6 PM on January 4.
 */
const choose = (time: string) =>
  checkout.form.orderTimes.choose(getOneHourWindow(new Date(`2027-01-${time}:00`)))

// With 24 and -24 the device is on another day, and 5.5 is not a whole number of hours.
test.each([0, 1, 3, 24, 5.5, -3, -24])(
  'a pick-up at 6 PM is ordered for 6 PM if the device’s clock is %d hours ahead',
  async hoursAhead => {
    setClocks('16:10', hoursAhead)
    await checkout.enter()
    choose('04T18:00')
    expect(checkout.form.scheduleTime).toEqual({ date: '1/4/27', time: '6 PM - 7 PM' })
    await checkout.orderPlacer.place()
    expect(sentOrders()).toMatchObject([{ pickup_window: { start: '2027-01-04T18:00:00' } }])
  },
)

test.each([
  ['is closed all week', { result: 0, data: [] }, 'choose a later date or another order type'],
  ['doesn’t send its times', { result: 1 }, 'didn’t load'],
])('if the store %s, no pick-up is ordered until it has a time', async (_, answer, advice) => {
  backend.faults.answerWith('getPickupDays', answer)
  await checkout.enter()
  expect(checkout.shownProblem).toContain(advice)
  await checkout.orderPlacer.place()
  expect([sentOrders(), checkout.shownProblem]).toEqual([[], expect.stringContaining(advice)])

  choose('20T18:00')
  expect(checkout.shownProblem).toBe('')
  // Takes the chosen time away again, so the order once more depends on the store's times. The
  // next tap loads them, but the shopper hasn't seen the time yet, so only the tap after that
  // places the order.
  checkout.form.orderTimes.choose({})
  backend.faults.heal()
  await checkout.orderPlacer.place()
  expect([sentOrders(), checkout.form.notice]).toEqual([[], expect.stringContaining('has changed')])
  await checkout.orderPlacer.place()
  expect(sentOrders()).toHaveLength(1)
})

test('an order for now is not placed after the store has closed', async () => {
  setClocks('20:58')
  await checkout.enter()
  expect(checkout.form.scheduleTime?.date).toBe('Now')
  // The store closed a minute ago. The tap replaces "Now" by the first hour of the next day and
  // leaves it to the shopper to order for then.
  setClocks('21:01')
  await checkout.orderPlacer.place()
  expect([sentOrders(), checkout.form.scheduleTime]).toEqual([
    [],
    { date: '1/5/27', time: '10 AM - 11 AM' },
  ])
})

test.each([
  ['is over at the store', '04T15:00', 'Now'],
  ['is before the store opens', '05T03:00', '1/5/27'],
  ['is weeks away', '28T12:00', '1/28/27'],
])('on a device behind the store, a freely chosen time that %s', async (_, time, shown) => {
  // The device shows 13:10, so 3 PM still seems to lie ahead there, although it is over at the
  // store.
  setClocks('16:10', -3)
  await checkout.enter()
  choose(time)
  setClocks('16:20', -3)
  await checkout.waitForNewBill()
  expect(checkout.form.scheduleTime?.date).toBe(shown)
})
