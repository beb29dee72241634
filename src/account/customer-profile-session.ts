import { register } from '../bridge/remote-function'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { connectTabs } from '../tools/connect-tabs'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'

/**
 * Calls `findShopper` whenever another shopper may be signed in: after a sign-in or a sign-out in another tab
 * or in another frame on the merchant's page, and when the session has ended. Returns a function that tells
 * the other tabs of a sign-in or a sign-out in this window.
 */
export function watchSession(findShopper: () => Promise<unknown>): () => void {
  register('Customer_CustomerChanged', async customer => {
    if (customer?.id !== customerService().getCustomer()?.id) findShopper()
  })

  const isStillSignedIn = async () => customerService().loggedIn() && Boolean(await findShopper())
  checkSessionOnRefusal(isStillSignedIn)
  register('Customer_checkSession', isStillSignedIn)

  const postToOtherTabs = connectTabs<'changed'>('pellmora-customer', () => void findShopper())
  return () => postToOtherTabs('changed')
}

/** In ms: the pause before the second try. Each further pause is twice as long. */
const FIRST_RETRY_DELAY_MS = 5_000

/**
 * Returns a function that calls `find` until there is an answer, with ever longer pauses. With a single try
 * it could stay unknown who is signed in, because other windows only tell of changes.
 */
export function withRetries<Params extends unknown[]>(
  find: (...params: Params) => Promise<Customer | null>,
): (...params: Params) => Promise<Customer | null> {
  let retryDelayMs = FIRST_RETRY_DELAY_MS
  let timer: ReturnType<typeof setTimeout> | undefined
  const findWithRetries = joinRepeatedCalls(async (...params: Params) => {
    clearTimeout(timer)
    try {
      const customer = await find(...params)
      retryDelayMs = FIRST_RETRY_DELAY_MS
      return customer
    } catch (failure) {
      // If nobody is signed in, `find` throws null. That is an answer, too, so `find` isn't called again.
      if (failure !== null) {
        timer = setTimeout(findWithRetries, retryDelayMs, ...params)
        retryDelayMs *= 2
      }
      return null
    }
  })
  return findWithRetries
}
