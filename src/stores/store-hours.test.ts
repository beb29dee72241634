import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { WeekHours } from '../client/records/merchant'
import { StoreHours } from './store-hours'

const day = (opening: string, closing: string) => ({ opening, closing })
const everyDay = (hours: ReturnType<typeof day>): WeekHours =>
  Object.fromEntries(['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'].map(name => [name, hours]))

/** A Wednesday. */
const at = (time: string, date = '2027-03-03') => vi.setSystemTime(new Date(`${date}T${time}`))
const hours = (list: (Date | string)[]) =>
  list.map(entry => (typeof entry === 'string' ? entry : entry.getHours()))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a night that ends tomorrow is open until it ends', () => {
  const store = new StoreHours({ business_hours: { wed: day('18:00', '02:00') } })
  at('17:59')
  expect(store.isOpenNow()).toBe(false)
  at('23:30')
  expect(store.isOpenNow()).toBe(true)
  at('01:59', '2027-03-04')
  expect(store.isOpenNow()).toBe(true)
  expect(store.getFutureWorkHours({}, 'pick_up')).toEqual(['Now'])
  at('02:00', '2027-03-04')
  expect(store.isOpenNow()).toBe(false)
  expect(store.getNextOpenTimeString()).toBe('Wednesday, 18:00')
})

test('a store without readable hours is closed all days', () => {
  at('12:00')
  for (const store of [{}, { business_hours: { wed: day('noon', '21:00') } }]) {
    const closed = new StoreHours(store)
    expect([closed.hasStoreHours(), closed.isOpenNow('delivery')]).toEqual([false, false])
    expect(closed.getClosedDays()).toHaveLength(7)
    expect(closed.getNextOpenTime()).toBeUndefined()
    expect(closed.getFutureWorkHours({}, 'pick_up')).toEqual(['Closed'])
  }
})

test.each([
  ['08:30', [9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20]],
  ['14:30', ['Now', 15, 16, 17, 18, 19, 20]],
  ['20:30', ['Now']],
  ['22:00', ['Closed']],
])('at %s an order can begin at %j', (time, expected) => {
  at(time)
  const store = new StoreHours({ business_hours: everyDay(day('09:00', '21:00')) })
  expect(hours(store.getFutureWorkHours({}, 'pick_up'))).toEqual(expected)
})

test('the week is that of today, also on a page that stayed open', () => {
  const store = new StoreHours({ delivery_hours: { thu: day('10:00', '20:00') } })
  at('12:00')
  expect(store.getOpenDays('delivery').map(date => date.getDate())).toEqual([4])
  at('12:00', '2027-03-05')
  expect(store.getOpenDays('delivery').map(date => date.getDate())).toEqual([11])
})
