import type { RequestSettings } from './send-request'

/**
 * What a shopper has changed last in her cart arrives also when she leaves the page right after it. An
 * order does not go on alone: the next page looks for it, and has to find all that there will be.
 */
const OUTLASTS = /\/cart\/customer\//

/** Browsers refuse more than 64 kB at once, and the page's own statistics may be among them. */
const AT_MOST = 50_000

let underWay = 0

/** `send` hears whether its request goes on without its page. */
export async function keepAliveAfterPage<Answer>(
  { type, url }: RequestSettings,
  { length }: string,
  send: (keepalive: boolean) => Promise<Answer>,
): Promise<Answer> {
  if (type === 'GET' || !OUTLASTS.test(url) || underWay + length > AT_MOST) return send(false)
  underWay += length
  try {
    return await send(true)
  } finally {
    underWay -= length
  }
}
