/*
 * Tests `StoreHours` with a faked clock: whether a store is open, when it opens next, and which
 * days and hours shoppers can choose. The class asks for the current time at each call, so a test
 * can create a store first and move the clock afterwards. The times set here name no time zone and
 * are read as local time, like the hours of a store.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StoreHours } from './store-hours'

const day = (opening: string, closing: string) => ({ opening, closing })
/** Sets the clock. The default date is a Wednesday. */
const setTime = (time: string, date = '2027-03-03') => vi.setSystemTime(new Date(`${date}T${time}`))
beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a store that closes after midnight is open until then', () => {
  const store = new StoreHours({ business_hours: { wed: day('18:00', '02:00') } })
  setTime('17:59')
  expect(store.isOpenNow()).toBe(false)
  setTime('23:30')
  expect(store.isOpenNow()).toBe(true)
  // This is Thursday, which has no hours of its own. Wednesday's closing at 02:00 is earlier than
  // its opening at 18:00, so it is moved to Thursday, and `isOpen` also looks at the hours of the
  // day before.
  setTime('01:59', '2027-03-04')
  expect(store.isOpenNow()).toBe(true)
  // The closing time itself no longer counts as open.
  setTime('02:00', '2027-03-04')
  expect(store.isOpenNow()).toBe(false)
  expect(store.getNextOpenTimeString()).toBe('Wednesday, 18:00')
})

test('a store without valid hours is closed every day', () => {
  setTime('12:00')
  // "noon" isn't in the form hours:minutes, so the opening is unknown. One valid time isn't
  // enough: the whole day is closed.
  for (const store of [{}, { business_hours: { wed: day('noon', '21:00') } }]) {
    const closed = new StoreHours(store)
    expect([closed.hasStoreHours(), closed.isOpenNow('delivery')]).toEqual([false, false])
    expect(closed.getNextOpenTimeString()).toBeUndefined()
  }
})

// The weekday is left out only if the opening is less than 24 hours away. From Wednesday 12:00 to
// Friday 10:30 it is 46.5 hours, so "Friday" is added.
test.each([
  ['2027-03-03', '08:30', '9:00'],
  ['2027-03-03', '12:00', 'Friday, 10:30'],
  ['2027-03-05', '12:00', 'Wednesday, 9:00'],
])('on %s at %s the next opening is: %s', (date, time, next) => {
  setTime(time, date)
  const store = new StoreHours({
    business_hours: { wed: day('09:00', '21:00'), fri: day('10:30', '20:00') },
  })
  expect(store.getNextOpenTimeString()).toBe(next)
})

const HOURS = { wed: day('09:00', '21:00'), thu: day('09:30', '13:00') }
const NEXT_MORNING = { date: '2027-03-04', time: '2027-03-04T08:00' }

// For today, the loop runs over the hours from 9 to 21, keeps those after the current time and
// drops the last. At 14:30 that leaves 15 to 20 after "Now". At 20:30 only 21 is left to drop, so
// "Now" stays alone. For Thursday, 9:30 is rounded down to 9, and 13 is dropped.
test.each<[time: string, what: string, answer: (store: StoreHours) => unknown, expected: unknown]>([
  [
    '14:30',
    'shoppers can choose the hours that are left today',
    store => store.getFutureWorkHours({}, 'pick_up'),
    ['Now', 15, 16, 17, 18, 19, 20],
  ],
  [
    '08:30',
    'shoppers can choose the hours of tomorrow',
    store => store.getFutureWorkHours(NEXT_MORNING, 'pick_up'),
    [9, 10, 11, 12],
  ],
  [
    '20:30',
    'in the last hour before closing, shoppers can only choose “Now”',
    store => store.getFutureWorkHours({}, 'pick_up'),
    ['Now'],
  ],
  [
    '22:00',
    'after closing, no hours are left',
    store => store.getFutureWorkHours({}, 'pick_up'),
    ['Closed'],
  ],
  [
    '22:00',
    'after closing, the schedule begins with tomorrow',
    store => store.getOpenSchedule('pick_up').flat(),
    [9, 10, 11, 12],
  ],
  [
    '12:00',
    'the open days begin with today',
    store => store.getOpenDays('pick_up').map(date => date.getDate()),
    [3, 4],
  ],
  [
    '12:00',
    'all other days are closed',
    store => store.getClosedDays().map(date => date.getDate()),
    [5, 6, 7, 8, 9],
  ],
  [
    '12:00',
    'the store isn’t open at eight the next morning',
    store => [store.isOpen(NEXT_MORNING, 'pick_up')],
    [false],
  ],
  [
    '12:00',
    'after eight the next morning, the store opens at half past nine',
    store => [store.getNextOpenTime(NEXT_MORNING)?.time],
    [9],
  ],
])('at %s: %s', (time, _, answer, expected) => {
  setTime(time)
  const answers = answer(new StoreHours({ business_hours: HOURS })) as unknown[]
  // Dates are compared by their hour alone, so an opening at 9:30 counts as 9. Words, numbers and
  // booleans are compared as they are.
  expect(answers.map(hour => (hour instanceof Date ? hour.getHours() : hour))).toEqual(expected)
})

test('a page that stays open for a week still knows whether the store is open', () => {
  setTime('12:00')
  const store = new StoreHours({ delivery_hours: { thu: day('10:00', '20:00') } })
  expect(store.isOpenNow('delivery')).toBe(false)
  // The same object is asked again on Thursday of the next week. This works because the hours are
  // worked out from the record at each call.
  setTime('12:00', '2027-03-11')
  expect(store.isOpenNow('delivery')).toBe(true)
})

test('a holiday changes the hours of this week only', () => {
  setTime('12:00')
  const closed = { opening: undefined, closing: undefined, original_hours: day('09:00', '21:00') }
  const store = new StoreHours({ business_hours: { wed: day('09:00', '21:00'), thu: closed } })
  const isClosedAt = (date: string, type: 'pick_up' | 'delivery' = 'pick_up') =>
    store.isClosedAt(new Date(`2027-03-${date}:00`), type)
  // Later weeks begin seven days from today, on the 10th. So the 4th is still under the exception,
  // while the 11th has the usual hours from 9:00 to 21:00: open at 12:00, closed at 3:00.
  expect(['04T12:00', '11T12:00', '11T03:00'].map(date => isClosedAt(date))).toEqual([
    true,
    false,
    true,
  ])
  // This store has no hours for deliveries, so nobody knows when it delivers.
  expect(isClosedAt('11T03:00', 'delivery')).toBe(false)
})
