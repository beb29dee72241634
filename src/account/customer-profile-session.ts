import { register } from '../bridge/remote-function'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import type { Customer } from '../models/customer'
import { customerService } from '../shopper/customer-service'
import { listenToTabs } from '../tools/listen-to-tabs'
import { singleFlight } from '../tools/single-flight'

/**
 * Learns that somebody has signed in or out without this window's doing: in another tab, in another
 * frame of the merchant's page, or because the session has ended. Then `look` finds out who is there.
 * Returns how this window tells the other tabs.
 */
export function watchSession(look: () => Promise<unknown>): () => void {
  const shopper = customerService()
  register('Customer_CustomerChanged', async customer => {
    if (customer?.id !== shopper.getCustomer()?.id) look()
  })

  const isStillIn = async () => shopper.loggedIn() && Boolean(await look())
  checkSessionOnRefusal(isStillIn)
  register('Customer_checkSession', isStillIn)

  const tellOtherTabs = listenToTabs<'changed'>('pellmora-customer', () => void look())
  return () => tellOtherTabs('changed')
}

/** In ms. */
const SHORTEST_PAUSE = 5_000

/**
 * Finds out who is in. An answer that got lost tells nothing, and other windows tell only once that somebody
 * has come or gone: she is looked for again, after ever longer pauses.
 */
export function withRetries<Given extends unknown[]>(
  find: (...given: Given) => Promise<Customer | null>,
): (...given: Given) => Promise<Customer | null> {
  let pause = SHORTEST_PAUSE
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = singleFlight(async (...given: Given) => {
    clearTimeout(timer)
    try {
      const customer = await find(...given)
      pause = SHORTEST_PAUSE
      return customer
    } catch (failure) {
      // For nobody there is no reason.
      if (failure !== null) {
        timer = setTimeout(look, pause, ...given)
        pause *= 2
      }
      return null
    }
  })
  return look
}
