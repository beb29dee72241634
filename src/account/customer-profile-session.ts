import { register } from '../bridge/remote-function'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { listenToTabs } from '../tools/listen-to-tabs'
import { singleFlight } from '../tools/single-flight'

/**
 * Calls `findShopper` whenever another shopper may be signed in: after a sign-in or sign-out in another tab
 * or another frame of the merchant's page, or when the session has ended. Returns a function that tells the
 * other tabs of a sign-in or sign-out in this window.
 */
export function watchSession(findShopper: () => Promise<unknown>): () => void {
  const shopper = customerService()
  register('Customer_CustomerChanged', async customer => {
    if (customer?.id !== shopper.getCustomer()?.id) findShopper()
  })

  const isStillIn = async () => shopper.loggedIn() && Boolean(await findShopper())
  checkSessionOnRefusal(isStillIn)
  register('Customer_checkSession', isStillIn)

  const tellOtherTabs = listenToTabs<'changed'>('pellmora-customer', () => void findShopper())
  return () => tellOtherTabs('changed')
}

/** In ms: the first pause before another try. Each further one is twice as long. */
const SHORTEST_PAUSE = 5_000

/**
 * Repeats `find` after ever longer pauses until there is an answer. Otherwise it could stay unknown who is
 * signed in: other windows only tell of a change.
 */
export function withRetries<Params extends unknown[]>(
  find: (...params: Params) => Promise<Customer | null>,
): (...params: Params) => Promise<Customer | null> {
  let pause = SHORTEST_PAUSE
  let timer: ReturnType<typeof setTimeout> | undefined
  const findWithRetries = singleFlight(async (...params: Params) => {
    clearTimeout(timer)
    try {
      const customer = await find(...params)
      pause = SHORTEST_PAUSE
      return customer
    } catch (failure) {
      // The failure is null if nobody is signed in: that is an answer.
      if (failure !== null) {
        timer = setTimeout(findWithRetries, pause, ...params)
        pause *= 2
      }
      return null
    }
  })
  return findWithRetries
}
