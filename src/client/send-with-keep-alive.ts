import type { RequestSettings } from './send-request'

/**
 * Paths of requests that the browser finishes after the shopper has left the page: the last changes of the
 * cart. An order must not be among them: it could arrive after the next page has looked for it in vain.
 */
const KEPT_ALIVE_PATTERN = /\/cart\/customer\//

/**
 * The most characters in all such requests together. Browsers refuse more than 64 kB at once, and the page's
 * own statistics count, too.
 */
const MAX_KEPT_ALIVE_LENGTH = 50_000

let pendingLength = 0

/** Calls `send`, with true if the browser should finish the request even after the shopper leaves the page. */
export async function sendWithKeepAlive<Answer>(
  { type, url }: RequestSettings,
  { length }: string,
  send: (keepalive: boolean) => Promise<Answer>,
): Promise<Answer> {
  if (
    type === 'GET' ||
    !KEPT_ALIVE_PATTERN.test(url) ||
    pendingLength + length > MAX_KEPT_ALIVE_LENGTH
  )
    return send(false)
  pendingLength += length
  try {
    return await send(true)
  } finally {
    pendingLength -= length
  }
}
