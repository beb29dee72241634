/*
 * Moves the process through several time zones, and checks that a store's clock time survives
 * reading and writing in each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { formatLocalTime, parseLocalTime } from './local-time'

afterEach(() => vi.unstubAllEnvs())

test.each(['America/Los_Angeles', 'America/New_York', 'UTC', 'Asia/Kolkata', 'Pacific/Auckland'])(
  'a store’s evening is the same evening on a device in %s',
  zone => {
    vi.stubEnv('TZ', zone)
    for (const text of ['2026-03-01T18:00:00', '2026-07-01T00:30:00']) {
      expect(formatLocalTime(parseLocalTime(text))).toBe(text)
    }
    expect(parseLocalTime('2026-03-01T18:00:00').getHours()).toBe(18)
    // The "Z" is cut off with the milliseconds, so 18:00 in UTC isn't converted.
    expect(parseLocalTime('2026-03-01T18:00:00.000Z').getHours()).toBe(18)
    expect(parseLocalTime('2026-03-01').getDate()).toBe(1)
  },
)
