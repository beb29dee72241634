/*
 * Checks how offered delivery times become days and texts, with the clock held at noon on March
 * 7th, 2027, so that "Today" and "Tomorrow" have fixed dates. Most inputs are plain texts of the
 * store's local time; some carry a time zone or can't be read at all. Real timers come back after
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { OfferedTime } from '../../client/records/order'
import { dueDateAndTime, getOneHourWindow, groupByDay, scheduleTime } from './schedule'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2027-03-07T12:00:00') }))
afterEach(() => void vi.useRealTimers())

/**
 * With one argument, the window ends when it starts, which is enough where only the day counts.
 */
const timeWindow = (start: string, end = start) => ({ start, end })

test('times are shown in the store’s time zone', () => {
  const offered: OfferedTime[] = [
    timeWindow('2027-04-07T10:00:00', '2027-04-07T11:00:00'),
    'Now',
    timeWindow('2027-03-07T23:00:00-05:00', '2027-03-08T00:00:00-05:00'),
    timeWindow('2027-03-08T10:30:00Z', '2027-03-08T11:30:00Z'),
    timeWindow('any time'),
  ]
  // "any time" has no readable start, so its window is left out: five offers give four windows.
  const days = groupByDay(offered)
  const shown = days.map(({ title, shortTitle, windows }) => [
    title,
    shortTitle,
    windows.map(w => w.text),
  ])
  expect(shown).toEqual([
    ['Today, March 7th', 'Today, Mar 7th', ['Now', '11 PM - 12 AM']],
    ['Tomorrow, March 8th', 'Tomorrow, Mar 8th', ['10:30 AM - 11:30 AM']],
    ['Wednesday, April 7th', 'Wednesday, Apr 7th', ['10 AM - 11 AM']],
  ])
  // "Now" gets no end, and "-05:00" is cut off without any conversion of the hour.
  expect(days[0]!.windows.map(({ window }) => window)).toEqual([
    { start: 'Now' },
    { start: '2027-03-07T23:00:00', end: '2027-03-08T00:00:00' },
  ])
})

test('on a device that is ahead of the store, “Today” is the store’s day', () => {
  // The device is already at March 8th, but the earliest date among the clock and the offers is
  // March 7th, which becomes today.
  vi.setSystemTime(new Date('2027-03-08T01:30:00'))
  const days = groupByDay([
    'Now',
    timeWindow('2027-03-07T23:00:00'),
    timeWindow('2027-03-08T10:00:00'),
  ])
  expect(days.map(({ title, windows }) => [title, windows.length])).toEqual([
    ['Today, March 7th', 2],
    ['Tomorrow, March 8th', 1],
  ])
})

test('a freely picked time window lasts one hour', () => {
  // Hour 23 plus 1 is 24, which `setHours` carries over into the next day.
  const window = getOneHourWindow(new Date('2027-03-07T23:15:00'))
  expect(window).toEqual(timeWindow('2027-03-07T23:15:00', '2027-03-08T00:15:00'))
})

// A missing end gives an empty text, while an end that is there but unreadable gives "Closed".
test.each([
  [undefined, ''],
  ['Closed', 'Closed'],
  [{ start: '2027-03-07T17:00:00' }, ''],
  [{ start: '2027-03-07T17:00:00', end: 'late' }, 'Closed'],
  [{ start: new Date('2027-03-07T12:00:00'), end: '2027-03-07T13:00:00' }, '12 PM - 1 PM'],
])('the time window %j is shown as “%s”', (entry, text) => expect(scheduleTime(entry)).toBe(text))

test('an order’s date and its time window are separate texts', () => {
  const window = timeWindow('2027-03-07T17:00:00', '2027-03-07T18:00:00')
  expect(dueDateAndTime(false, window)).toEqual({ date: '3/7/27', time: '5 PM - 6 PM' })
  // An order for now ignores the window that is passed along with it.
  expect(dueDateAndTime(true, window)).toEqual({ date: 'Now', time: '' })
  expect(dueDateAndTime(false)).toEqual({ date: '', time: '' })
})
