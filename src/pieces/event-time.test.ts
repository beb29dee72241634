/*
 * Checks the date text and the hours text that `eventTime` writes for the same event. The time
 * zone is fixed for the whole run and restored afterwards, because both the parsing and the
 * expected texts depend on it.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { eventTime } from './event-time'

beforeAll(() => void vi.stubEnv('TZ', 'America/New_York'))
afterAll(() => void vi.unstubAllEnvs())

// Times without a zone are read as New York time, those ending in Z as UTC. A missing end counts
// as the start, so one time shows; an end before the start gives undefined, and a missing start an
// empty text.
test.each([
  ['01/08/2026 18:00', '01/08/2026 21:00', 'Thursday, Jan 8, 2026 EST', '6:00 - 9:00 PM EST'],
  ['01/08/2026 11:00', '01/08/2026 13:30', 'Thursday, Jan 8, 2026 EST', '11:00 AM - 1:30 PM EST'],
  [
    '2026-07-09T22:00:00Z',
    '2026-07-11T01:00:00Z',
    'Thu, Jul 9, 6 PM - Fri, Jul 10, 9 PM EDT',
    '6:00 - 9:00 PM EDT',
  ],
  [
    '2026-07-09T22:30:00Z',
    '2026-07-11T01:00:00Z',
    'Thu, Jul 9, 6:30 PM - Fri, Jul 10, 9 PM EDT',
    '6:30 - 9:00 PM EDT',
  ],
  // The end is on the next day in UTC, but on the same day in New York.
  [
    '2026-01-08T23:00:00.000Z',
    '2026-01-09T02:00:00.000Z',
    'Thursday, Jan 8, 2026 EST',
    '6:00 - 9:00 PM EST',
  ],
  ['01/08/2026 18:00', undefined, 'Thursday, Jan 8, 2026 EST', '6:00 PM EST'],
  ['01/08/2026 18:00', '01/07/2026 18:00', undefined, undefined],
  ['soon', undefined, undefined, undefined],
  [undefined, undefined, '', ''],
])('from %s to %s', (start_time, end_time, date, time) => {
  expect(eventTime({ start_time, end_time })).toBe(date)
  expect(eventTime({ start_time, end_time }, true)).toBe(time)
})

test('an event of the whole day has no hours', () => {
  // Start and end are the same midnight, which still counts as a valid span.
  const event = { start_time: '01/08/2026', end_time: '01/08/2026', all_day: true }
  expect(eventTime(event, true)).toBe('All Day')
})
