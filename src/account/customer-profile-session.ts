import { register } from '../bridge/remote-function'
import { API_ERROR, apiCodeMatch } from '../client/api-result'
import { orvix } from '../client/orvix'
import { customerService } from '../shopper/customer-service'

/**
 * Learns that somebody has signed in or out without this window's doing: in another tab, in another
 * frame of the merchant's page, or because the session has ended. Then `look` finds out who is there.
 * Returns how this window tells the other tabs.
 */
export function watchSession(look: () => void): () => void {
  const shopper = customerService()
  register('Customer_CustomerChanged', async customer => {
    if (customer?.id !== shopper.getCustomer()?.id) look()
  })

  const client = orvix()
  const sendJSON = client._doJSON
  client._doJSON = (...request) => {
    const answer = sendJSON(...request)
    answer.then(
      ({ result }) => {
        const isUnknown = apiCodeMatch(result, API_ERROR.authorizationError)
        if (isUnknown && shopper.loggedIn()) look()
      },
      () => {},
    )
    return answer
  }

  const tabs = new BroadcastChannel('pellmora-customer')
  tabs.onmessage = look
  return () => tabs.postMessage('changed')
}
