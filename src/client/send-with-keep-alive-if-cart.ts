import type { RequestSettings } from './send-request'

/**
 * Requests that save the cart. Most browsers finish them even after the shopper has left the page.
 *
 * Don't add orders: the next page wouldn't find an order that is still on its way, and the shopper could
 * order the same again.
 */
const KEPT_ALIVE_PATTERN = /\/cart\/customer\//

/**
 * The most characters that all pending requests with `keepalive` may have together. Browsers allow 64 kB for
 * a whole page, and other scripts on the page may need a part of that.
 */
const MAX_KEPT_ALIVE_LENGTH = 50_000

let pendingLength = 0

/** Sends a request by calling `send`, with `keepalive` only if the request saves the cart. */
export async function sendWithKeepAliveIfCart<Answer>(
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
