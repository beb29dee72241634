import { getQueryAndHash } from '../../tools/url-switch'
import { addUrl, replaceUrl } from './kept-routes'

/*
 * Functions for parameters in the page's URL. Despite their names, most of them use the hash and not the
 * query, because our widgets keep their routes in the hash: "#&EventsLocationHash=…". The functions for the
 * hash don't encode or decode values.
 */

export function getCurrentURL(): string {
  return document.location.href
}

export function getLocationHash(): string {
  return location.hash
}

/** Changes the page's hash. With `replaces`, the back button doesn't return to the old hash. */
export function setLocationHash(text: string, replaces = false) {
  if (replaces)
    replaceUrl(history.state, location.href.split('#')[0] + text.replace(/^#?(?=.)/, '#'))
  else location.hash = text
}

/** The URL from its first "?" to its end, with the hash. Just "?" if the URL has none. */
export function getQueryString(address?: string): string {
  return getQueryAndHash(address || getCurrentURL())
}

/** Reads a parameter from the page's hash (not from its query), or from another text. */
export function getQueryStringParam(key: string, text?: string): string | undefined {
  return new RegExp(`[&?#!]${key}=([^&?#]*)`).exec(text || getLocationHash())?.[1]
}

/** Whether the page's hash (not its query) has a parameter. */
export function hasQueryStringParam(key: string): boolean {
  return new RegExp(`[&?#!]${key}([&?=]|$)`).test(getLocationHash())
}

/** Sets a parameter in the page's hash (not in its query): `key=value`, or just `key` without a value. */
export function addQueryStringParam(key: string, value?: unknown, replaces = false) {
  const param = value == null ? key : `${key}=${value}`
  const setter = value == null ? key : `${key}=`
  const existing = new RegExp(`([&?#!])[&?#!]*${setter}[^&?]*`)
  const hash = getLocationHash()
  setLocationHash(
    existing.test(hash)
      ? hash.replace(existing, (_, delimiter) => delimiter + param)
      : `${hash}&${param}`,
    replaces,
  )
}

/** Removes a parameter from the page's hash (not from its query). */
export function removeQueryStringParam(key: string, replaces = false) {
  const hash = getLocationHash()
  const rest = hash.replace(new RegExp(`[&?#!]+${key}(=[^&?]*)?`), '')
  if (rest === hash) return
  // An empty hash would make the browser scroll to the top, except with `replaces`.
  setLocationHash(rest || (replaces ? '' : '!'), replaces)
}

/** All values of each parameter in the page's hash or another text: "a=1&a=2" gives `{ a: ['1', '2'] }`. */
export function getUrlParamsArray(text?: string): Record<string, (string | undefined)[]> {
  const whole = text || getLocationHash()
  const params = new Map<string, (string | undefined)[]>()
  for (const piece of whole.slice(whole.indexOf('?') + 1).split('&')) {
    const [name = '', value] = piece.split('=')
    params.set(name, [...(params.get(name) ?? []), value])
  }
  return Object.fromEntries(params)
}

/** The last value of each parameter in the page's hash or another text: "a=1&a=2" gives `{ a: '2' }`. */
export function getUrlParams(text?: string): Record<string, string | undefined> {
  const params = Object.entries(getUrlParamsArray(text))
  return Object.fromEntries(params.map(([name, values]) => [name, values.at(-1)]))
}

/** The parameters of the page's query. */
export function getSearchParams(): URLSearchParams {
  return new URL(getCurrentURL()).searchParams
}

/**
 * Replaces the query and the hash in the page's URL, without loading the page. `text` is the new query
 * without its "?".
 */
export function setSearchParams(
  text: string,
  state?: unknown,
  { hash = '', replaces = false } = {},
) {
  // `URLSearchParams` writes "=" after every name, but switches like "?pellmora-staging" must not have it.
  const query = ['debug', 'staging', 'production', 'local'].reduce(
    (rest, name) => rest.replace(`pellmora-${name}=`, `pellmora-${name}`),
    text,
  )
  // This must be a full URL, because a `<base>` in the page's head would change a relative one.
  const address = getCurrentURL().split(/[?#]/)[0] + (query && `?${query}`) + hash
  if (replaces) replaceUrl(state, address)
  else addUrl(state, address)
}

export function isDebugMode(address = getCurrentURL()): boolean {
  return /pellmora-debug/i.test(address)
}
