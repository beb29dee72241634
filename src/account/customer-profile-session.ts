import { register } from '../bridge/remote-function'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import { hideUntilShopperIsKnown } from '../common/hide-until-shopper-is-known'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { connectTabs } from '../tools/connect-tabs'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'

/**
 * Calls `findShopper` when the shopper may have signed in or out in another window or tab, or has changed their account
 * in another tab. `showsShopper` says whether this window shows what only the signed-in shopper may see.
 *
 * The returned function tells the other tabs that the shopper has signed in or out in this window.
 */
export function watchSession(
  findShopper: () => Promise<unknown>,
  showsShopper = () => customerService().loggedIn(),
): () => void {
  register('Customer_CustomerChanged', async customer => {
    if (customer?.id !== customerService().getCustomer()?.id) findShopper()
  })

  const isStillSignedIn = async () => {
    const shopper = customerService()
    // If this request fails, nobody is signed out, and `findShopper` asks again later.
    if (shopper.loggedIn()) await findShopper()
    return shopper.loggedIn()
  }
  checkSessionOnRefusal(isStillSignedIn)
  register('Customer_checkSession', isStillSignedIn)

  const postToOtherTabs = connectTabs<'changed'>('pellmora-customer', () => {
    customerService().changeCount++
    void findShopper()
  })
  const postAccountChange = connectTabs<'changed'>('pellmora-account', () => {
    customerService().changeCount++
    void isStillSignedIn()
  })
  customerService().onChangeSaved = () => postAccountChange('changed')
  hideUntilShopperIsKnown(showsShopper, findShopper)
  return () => postToOtherTabs('changed')
}

/** This delay doubles after each failed request. */
const FIRST_RETRY_DELAY_MS = 5_000

/**
 * Returns a function that runs `find` to learn who is signed in. If `find` fails, the caller gets null, and
 * `find` runs again later. The caller never gets the later result: `find` itself has to pass it on.
 */
export function withBackgroundRetries<Params extends unknown[]>(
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
      // If nobody is signed in, `find` throws null. This is an answer, and no failure.
      if (failure !== null) {
        timer = setTimeout(findWithRetries, retryDelayMs, ...params)
        retryDelayMs *= 2
      }
      return null
    }
  })
  return findWithRetries
}
