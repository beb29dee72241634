import { type RequestParameters, textOf } from './parameters'
import { cookieHeaders } from './state/sessions'

/**
 * The `Set-Cookie` headers with which a phone that is simulated in a browser changes one cookie. If the
 * change names no cookie, all cookies are deleted. Scripts in a browser can't do this, because some cookies
 * are hidden from them.
 */
export function cookieChangeHeaders(
  cookies: Record<string, string>,
  change: RequestParameters,
): string[] {
  const name = textOf(change.name)
  if (name) return cookieHeaders(name, textOf(change.value) ?? '', 365 * 24 * 60 * 60)
  return Object.keys(cookies).flatMap(cookie => cookieHeaders(cookie, '', 0))
}
