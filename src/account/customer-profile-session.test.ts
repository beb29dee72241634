// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { watchSession, withBackgroundRetries } from './customer-profile-session'

test('the request for the shopper is repeated until an answer comes', async () => {
  vi.useFakeTimers()
  const june = { name: 'June' } as Customer
  const find = vi.fn<(storeId: string) => Promise<Customer | null>>()
  find.mockRejectedValueOnce({ status: 0 }).mockRejectedValueOnce({ status: 503 })
  find.mockResolvedValueOnce(june).mockRejectedValueOnce(null)
  const findWithRetries = withBackgroundRetries(find)
  expect(await findWithRetries('providence')).toBeNull()
  await vi.advanceTimersByTimeAsync(16_000)
  expect(find.mock.calls).toEqual([['providence'], ['providence'], ['providence']])
  expect(await findWithRetries('newport')).toBeNull()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(find).toHaveBeenCalledTimes(4)
  vi.useRealTimers()
})

test('a shopper counts as signed in until the backend says otherwise', async () => {
  const shopper = customerService()
  vi.spyOn(shopper, 'getMerchantRelatedInfo').mockResolvedValue()
  await shopper.customerLoggedIn({ id: 'june' } as Customer, 'cookie')
  // The first request fails, and the answer to the second is that the login has expired.
  const findShopper = vi.fn().mockResolvedValue(null)
  watchSession(findShopper)
  expect(await call('Customer_checkSession')).toBe(true)
  findShopper.mockImplementation(async () => shopper.markSignedOut())
  expect(await call('Customer_checkSession')).toBe(false)
})
