import { type RequestParameters, textOf } from './parameters'
import { cookieHeaders } from './state/sessions'

/**
 * The `Set-Cookie` headers that change one cookie, or delete all cookies if the change has no name. A
 * simulated phone needs them, because scripts in a browser can't change `HttpOnly` cookies.
 */
export function cookieChangeHeaders(
  cookies: Record<string, string>,
  change: RequestParameters,
): string[] {
  const name = textOf(change.name)
  if (name) return cookieHeaders(name, textOf(change.value), 365 * 24 * 60 * 60)
  return Object.keys(cookies).flatMap(cookie => cookieHeaders(cookie, '', 0))
}
