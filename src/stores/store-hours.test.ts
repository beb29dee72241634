import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StoreHours } from './store-hours'

const day = (opening: string, closing: string) => ({ opening, closing })
/** Sets the clock, without a date to a Wednesday. */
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
  setTime('01:59', '2027-03-04')
  expect(store.isOpenNow()).toBe(true)
  setTime('02:00', '2027-03-04')
  expect(store.isOpenNow()).toBe(false)
  expect(store.getNextOpenTimeString()).toBe('Wednesday, 18:00')
})

test('a store without valid hours is closed every day', () => {
  setTime('12:00')
  for (const store of [{}, { business_hours: { wed: day('noon', '21:00') } }]) {
    const closed = new StoreHours(store)
    expect([closed.hasStoreHours(), closed.isOpenNow('delivery')]).toEqual([false, false])
    expect(closed.getNextOpenTimeString()).toBeUndefined()
  }
})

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

test.each<[time: string, of: string, answer: (store: StoreHours) => unknown, expected: unknown]>([
  [
    '14:30',
    'today',
    store => store.getFutureWorkHours({}, 'pick_up'),
    ['Now', 15, 16, 17, 18, 19, 20],
  ],
  [
    '08:30',
    'tomorrow',
    store => store.getFutureWorkHours(NEXT_MORNING, 'pick_up'),
    [9, 10, 11, 12],
  ],
  ['20:30', 'today', store => store.getFutureWorkHours({}, 'pick_up'), ['Now']],
  ['22:00', 'today', store => store.getFutureWorkHours({}, 'pick_up'), ['Closed']],
  ['22:00', 'the week', store => store.getOpenSchedule('pick_up').flat(), [9, 10, 11, 12]],
  [
    '12:00',
    'its open days',
    store => store.getOpenDays('pick_up').map(date => date.getDate()),
    [3, 4],
  ],
  [
    '12:00',
    'its closed days',
    store => store.getClosedDays().map(date => date.getDate()),
    [5, 6, 7, 8, 9],
  ],
  ['12:00', 'tomorrow at eight', store => [store.isOpen(NEXT_MORNING, 'pick_up')], [false]],
  [
    '12:00',
    'the next opening from then',
    store => [store.getNextOpenTime(NEXT_MORNING)?.time],
    [9],
  ],
])('at %s returns the hours of %s', (time, _, answer, expected) => {
  setTime(time)
  const answers = answer(new StoreHours({ business_hours: HOURS })) as unknown[]
  expect(answers.map(hour => (hour instanceof Date ? hour.getHours() : hour))).toEqual(expected)
})

test('the week starts today, also on a page that stays open for days', () => {
  setTime('12:00')
  const store = new StoreHours({ delivery_hours: { thu: day('10:00', '20:00') } })
  expect(store.isOpenNow('delivery')).toBe(false)
  setTime('12:00', '2027-03-11')
  expect(store.isOpenNow('delivery')).toBe(true)
})
