import { API_ERROR, apiCodeMatch } from './api-result'
import { orvix } from './orvix'

/**
 * The first sign that a shopper's session has ended is often that she is refused something. `look` answers
 * whether she is still in: then the same thing is not hers to have, and would be refused for ever.
 */
export function checkSessionOnRefusal(look: () => Promise<unknown>) {
  const forbidden = new Set<string>()
  const client = orvix()
  const sendJSON = client._doJSON
  client._doJSON = (...request) => {
    const answer = sendJSON(...request)
    const [, path] = request
    answer.then(
      async refusal => {
        // A broken backend answers with nothing.
        const isUnknown = apiCodeMatch(refusal?.result, API_ERROR.authorizationError)
        if (!isUnknown) return void forbidden.delete(path)
        if (forbidden.has(path)) return
        forbidden.add(path)
        if (!(await look())) forbidden.delete(path)
      },
      () => {},
    )
    return answer
  }
}
