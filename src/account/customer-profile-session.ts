import { register } from '../bridge/remote-function'
import { API_ERROR, apiCodeMatch } from '../client/api-result'
import { orvix } from '../client/orvix'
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

  /** Refused to her although she is in. What is asked for whenever she is found would go on for ever. */
  const forbidden = new Set<string>()
  const client = orvix()
  const sendJSON = client._doJSON
  client._doJSON = (...request) => {
    const answer = sendJSON(...request)
    const [, path] = request
    answer.then(
      async ({ result }) => {
        const isUnknown = apiCodeMatch(result, API_ERROR.authorizationError)
        if (!isUnknown || forbidden.has(path) || !shopper.loggedIn()) return
        forbidden.add(path)
        if (!(await look())) forbidden.delete(path)
      },
      () => {},
    )
    return answer
  }

  const tellOtherTabs = betweenTabs<'changed'>('pellmora-customer', () => void look())
  return () => tellOtherTabs('changed')
}
