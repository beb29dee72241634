/*
 * Checks `formatTime` at midnight, noon and other times. The times name no zone, so they are read
 * and written as local time.
 */
import { expect, test } from 'vitest'
import { formatTime } from './format-time'

test.each([
  ['2027-03-01T00:05', 'EEEE, MMMM do, h:mm a', 'Monday, March 1st, 12:05 AM'],
  ['2027-09-12T12:00', 'EEE, MMM do, yyyy ha', 'Sun, Sep 12th, 2027 12PM'],
  ['2027-12-23T21:07', 'M/d/yy hh:mma', '12/23/27 09:07PM'],
  ['2027-05-02T09:30', 'MMM dd, do, y', 'May 02, 2nd, 2027'],
])('%s as "%s"', (time, format, text) => {
  expect(formatTime(new Date(time), format)).toBe(text)
})
