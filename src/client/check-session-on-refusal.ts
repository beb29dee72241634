import { API_ERROR, apiCodeMatch } from './api-result'
import { orvix } from './orvix'

/**
 * Calls `isSignedIn` when the backend refuses a request as unauthorized: often that is the first sign that
 * the shopper's session has ended.
 *
 * If the shopper is still signed in, the request's path is forbidden to this account. Later refusals of the
 * same path start no new check.
 */
export function checkSessionOnRefusal(isSignedIn: () => Promise<unknown>) {
  const forbidden = new Set<string>()
  const client = orvix()
  const sendJSON = client._doJSON
  client._doJSON = (...request) => {
    const answer = sendJSON(...request)
    const [, path] = request
    answer.then(
      async result => {
        // A broken backend may send an empty answer.
        const isRefused = apiCodeMatch(result?.result, API_ERROR.authorizationError)
        if (!isRefused) return void forbidden.delete(path)
        if (forbidden.has(path)) return
        forbidden.add(path)
        if (!(await isSignedIn())) forbidden.delete(path)
      },
      () => {},
    )
    return answer
  }
}
