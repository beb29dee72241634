import { register } from '../bridge/remote-function'
import { watchRefusals } from '../client/watch-refusals'
import { customerService } from '../shopper/customer-service'
import { betweenTabs } from '../tools/between-tabs'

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
  watchRefusals(isStillIn)
  register('Customer_checkSession', isStillIn)

  const tellOtherTabs = betweenTabs<'changed'>('pellmora-customer', () => void look())
  return () => tellOtherTabs('changed')
}
