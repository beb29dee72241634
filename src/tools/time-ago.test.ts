/*
 * Runs `timeAgo` against a fixed `NOW`, so the results don't depend on the day of the test.
 */
import { expect, test } from 'vitest'
import { timeAgo } from './time-ago'

const NOW = new Date('2027-03-10T12:00:00Z')

// 11:15:30 is 2670 seconds ago, just below the limit of 2700, and 44.5 minutes round up to 45.
test.each([
  ['2027-03-10T12:00:09Z', 'a few seconds ago'],
  ['2027-03-10T11:59:00Z', 'a minute ago'],
  ['2027-03-10T11:15:30Z', '45 minutes ago'],
  ['2027-03-10T09:45:00Z', '2 hours ago'],
  ['2027-03-09T12:00:00Z', 'a day ago'],
  ['2027-03-03T12:00:00Z', '7 days ago'],
  ['2027-02-08T12:00:00Z', 'a month ago'],
  ['2026-12-10T12:00:00Z', '3 months ago'],
  ['2024-03-10T12:00:00Z', '3 years ago'],
  ['soon', ''],
])('%s was %j', (time, words) => {
  expect(timeAgo(new Date(time), NOW)).toBe(words)
})
