import { API_ERROR, apiCodeMatch } from './api-result'
import { orvix } from './orvix'

/**
 * When the backend refuses a request as unauthorized, the shopper's session may have ended. Then this calls
 * `isSignedIn`, which checks the session and updates the page.
 *
 * If the shopper is still signed in, this account isn't allowed to use the request's path. Later refusals of
 * the same path start no new check.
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
