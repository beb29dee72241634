import { type Parameters, textOf } from './parameters'
import { setCookieHeaders } from './state/sessions'

/**
 * A phone's shell gets at cookies that no script can see. Here they are the browser's: it sends them
 * along, and takes what it is told to set, or without a name to forget.
 */
export function changePhoneCookies(cookies: Record<string, string>, wish: Parameters): string[] {
  const name = textOf(wish.name)
  if (name) return setCookieHeaders(name, textOf(wish.value) ?? '', 365 * 24 * 60 * 60)
  return Object.keys(cookies).flatMap(one => setCookieHeaders(one, '', 0))
}
