// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import type { Customer } from '../models/customer'
import { withRetries } from './customer-profile-session'

test('who is in is asked for again until an answer comes, be it that it is nobody', async () => {
  vi.useFakeTimers()
  const june = { name: 'June' } as Customer
  const find = vi.fn<(store: string) => Promise<Customer | null>>()
  find.mockRejectedValueOnce({ status: 0 }).mockRejectedValueOnce({ status: 503 })
  find.mockResolvedValueOnce(june).mockRejectedValueOnce(null)
  const look = withRetries(find)
  expect(await look('providence')).toBeNull()
  await vi.advanceTimersByTimeAsync(16_000)
  expect(find.mock.calls).toEqual([['providence'], ['providence'], ['providence']])
  expect(await look('newport')).toBeNull()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(find).toHaveBeenCalledTimes(4)
  vi.useRealTimers()
})
