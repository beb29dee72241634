import { type RequestParameters, textOf } from './parameters'
import { cookieHeaders } from './state/sessions'

/**
 * The `Set-Cookie` headers that set one cookie, or delete all cookies if the change has no name. On a
 * real phone, the native part of the app changes cookies, also those that are hidden from scripts. In a
 * browser only the backend can change such cookies.
 */
export function cookieChangeHeaders(
  cookies: Record<string, string>,
  change: RequestParameters,
): string[] {
  const name = textOf(change.name)
  if (name) return cookieHeaders(name, textOf(change.value) ?? '', 365 * 24 * 60 * 60)
  return Object.keys(cookies).flatMap(cookie => cookieHeaders(cookie, '', 0))
}
