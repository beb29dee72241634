import type { RequestSettings } from './send-request'

/**
 * The browser finishes requests to these paths even after the shopper has left the page: they save the last
 * changes of the cart. Orders must not be sent like this. An order could reach the store after the next page
 * has looked for it in vain.
 */
const KEPT_ALIVE_PATTERN = /\/cart\/customer\//

/**
 * The most characters that such requests have together at any time. Browsers refuse more than 64 kB for the
 * whole page, and other scripts of the page may need a part of that.
 */
const MAX_KEPT_ALIVE_LENGTH = 50_000

let pendingLength = 0

/**
 * Sends a request by calling `send`. Its argument `keepalive` is true if the browser has to finish the
 * request even after the shopper has left the page.
 */
export async function sendWithOptionalKeepAlive<Answer>(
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
