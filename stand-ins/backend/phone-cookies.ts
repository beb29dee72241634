import { type Parameters, textOf } from './parameters'
import { setCookieHeaders } from './state/sessions'

/**
 * The `Set-Cookie` headers that set the named cookie, or without a name delete all. A phone's shell
 * can change cookies that no script sees; here the browser has them, so only this server can.
 */
export function changePhoneCookies(cookies: Record<string, string>, change: Parameters): string[] {
  const name = textOf(change.name)
  if (name) return setCookieHeaders(name, textOf(change.value) ?? '', 365 * 24 * 60 * 60)
  return Object.keys(cookies).flatMap(cookie => setCookieHeaders(cookie, '', 0))
}
