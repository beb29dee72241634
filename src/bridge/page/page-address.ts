import { queryOf } from '../../tools/address-switch'

/**
 * Parameters in the page's address and in its location hash, where widgets keep their inner routes
 * and open panels. Values stand as they are: callers encode what they write and decode what they
 * read. A parameter counts after any of "&", "?", "#" and "!".
 */

export function getCurrentURL(): string {
  return document.location.href
}

export function getLocationHash(): string {
  return location.hash
}

/** In place of the address before, or as a step from which one can go back to that. */
export function setLocationHash(text: string, replaces = false) {
  if (replaces)
    history.replaceState(
      history.state,
      '',
      location.href.split('#')[0] + text.replace(/^#?(?=.)/, '#'),
    )
  else location.hash = text
}

/** From the first "?" to the end, fragment included; "?" alone when there is none. */
export function getQueryString(address?: string): string {
  return queryOf(address || getCurrentURL())
}

/** The first value under this name, by default in the location hash. */
export function getQueryStringParam(key: string, text?: string): string | undefined {
  return new RegExp(`[&?#!]${key}=([^&?#]*)`).exec(text || getLocationHash())?.[1]
}

export function hasQueryStringParam(key: string): boolean {
  return new RegExp(`[&?#!]${key}([&?=]|$)`).test(getLocationHash())
}

/** Without a value the bare name is set. */
export function addQueryStringParam(key: string, value?: unknown, replaces = false) {
  const param = value == null ? key : `${key}=${value}`
  const setter = value == null ? key : `${key}=`
  const place = new RegExp(`([&?#!])[&?#!]*${setter}[^&?]*`)
  const hash = getLocationHash()
  setLocationHash(
    place.test(hash)
      ? hash.replace(place, (_, delimiter) => delimiter + param)
      : `${hash}&${param}`,
    replaces,
  )
}

export function removeQueryStringParam(key: string, replaces = false) {
  const hash = getLocationHash()
  const rest = hash.replace(new RegExp(`[&?#!]+${key}(=[^&?]*)?`), '')
  if (rest === hash) return
  // A step to an empty hash would make the browser scroll to the top.
  setLocationHash(rest || (replaces ? '' : '!'), replaces)
}

/** Every value of every name; a name without "=" has the value undefined. */
export function getUrlParamsArray(text?: string): Record<string, (string | undefined)[]> {
  const whole = text || getLocationHash()
  const params = new Map<string, (string | undefined)[]>()
  for (const piece of whole.slice(whole.indexOf('?') + 1).split('&')) {
    const [name = '', value] = piece.split('=')
    params.set(name, [...(params.get(name) ?? []), value])
  }
  return Object.fromEntries(params)
}

/** The last value of every name. */
export function getUrlParams(text?: string): Record<string, string | undefined> {
  const params = Object.entries(getUrlParamsArray(text))
  return Object.fromEntries(params.map(([name, values]) => [name, values.at(-1)]))
}

export function getSearchParams(): URLSearchParams {
  return new URL(getCurrentURL()).searchParams
}

/** Shows the page under another query, without loading it again. Its hash goes, unless given anew. */
export function setSearchParams(
  text: string,
  state?: unknown,
  { hash = '', replaces = false } = {},
) {
  // The switches are read as bare words, but a collection of parameters writes them with "=".
  const query = ['debug', 'staging', 'production', 'local'].reduce(
    (rest, name) => rest.replace(`pellmora-${name}=`, `pellmora-${name}`),
    text,
  )
  // Whole, because a "<base>" in the page's head may lead elsewhere.
  const address = getCurrentURL().split(/[?#]/)[0] + (query && `?${query}`) + hash
  if (replaces) history.replaceState(state, document.title, address)
  else history.pushState(state, document.title, address)
}

export function isDebugMode(address = getCurrentURL()): boolean {
  return /pellmora-debug/i.test(address)
}
