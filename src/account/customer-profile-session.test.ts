// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call } from '../bridge/remote-function'
import { orvix } from '../client/orvix'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { loginService } from '../shopper/login-service'
import { connectTabs } from '../tools/connect-tabs'
import { watchSession, withBackgroundRetries } from './customer-profile-session'

// Fake timers let the test step through the retry delays without waiting.
test('the request for the shopper is repeated until an answer comes', async () => {
  vi.useFakeTimers()
  const june = { name: 'June' } as Customer
  const find = vi.fn<(storeId: string) => Promise<Customer | null>>()
  find.mockRejectedValueOnce({ status: 0 }).mockRejectedValueOnce({ status: 503 })
  // After June comes a rejection with null, which `withBackgroundRetries` takes as the answer that
  // nobody is signed in.
  find.mockResolvedValueOnce(june).mockRejectedValueOnce(null)
  const findWithRetries = withBackgroundRetries(find)
  expect(await findWithRetries('providence')).toBeNull()
  // The first failure sets a timer for 5 s and the second one for 10 s, so the third call comes at
  // 15 s, just inside these 16 s.
  await vi.advanceTimersByTimeAsync(16_000)
  expect(find.mock.calls).toEqual([['providence'], ['providence'], ['providence']])
  expect(await findWithRetries('newport')).toBeNull()
  // Even a minute later there is no fifth call, because a null rejection sets no timer.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(find).toHaveBeenCalledTimes(4)
  vi.useRealTimers()
})

const findShopper = vi.fn<() => Promise<Customer | null>>()
// The handlers are registered once for this window, so the tests below swap the mock's
// implementation instead of calling `watchSession` again.
watchSession(findShopper)

test('a shopper counts as signed in until the backend says otherwise', async () => {
  const shopper = customerService()
  vi.spyOn(shopper, 'getMerchantRelatedInfo').mockResolvedValue()
  await shopper.customerLoggedIn({ id: 'june' } as Customer, 'cookie')
  // The first request fails, and the answer to the second is that the login has expired.
  findShopper.mockResolvedValue(null)
  // The null result alone signs nobody out: the answer is read from `loggedIn()` after the
  // request.
  expect(await call('Customer_checkSession')).toBe(true)
  findShopper.mockImplementation(async () => {
    shopper.markSignedOut()
    return null
  })
  expect(await call('Customer_checkSession')).toBe(false)
})

test('another tab changes the account while this one loads it: the old answer is not used', async () => {
  const backend = await startTestBackend()
  const shopper = customerService()
  await shopper.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  findShopper.mockClear()
  findShopper.mockImplementation(
    withBackgroundRetries(() => loginService().cookieLogin(PROVIDENCE_ID)),
  )
  // Holding the answer keeps the first load pending while the phone number changes.
  const answers = backend.faults.holdAnswers('userDetails')
  void findShopper()
  await answers.waitForRequests()
  // Goes straight to the client and not through `customerService`, so this window doesn't learn of
  // the change, just as if another tab had made it.
  await orvix().updateCustomer('phone_number', '4015550199')
  // A second connection to the same channel plays the other tab. Its message raises `changeCount`
  // and starts another `findShopper`.
  connectTabs('pellmora-account', () => {})('changed')
  await vi.waitFor(() => expect(findShopper).toHaveBeenCalledTimes(2))
  backend.faults.heal()
  await expect.poll(() => shopper.getCustomer()?.phone_number).toBe('4015550199')
  await backend.close()
})
