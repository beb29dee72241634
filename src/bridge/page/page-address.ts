import { getQuery } from '../../tools/address-switch'

/*
 * Reads and writes parameters in the page's address. Despite their names, most of these functions use the
 * hash and not the query, because widgets keep their routes there: "#&EventsLocationHash=…". The functions
 * neither encode nor decode the values. A parameter can follow any of "&", "?", "#" and "!".
 */

export function getCurrentURL(): string {
  return document.location.href
}

export function getLocationHash(): string {
  return location.hash
}

/** With `replaces`, the browser's history gets no new entry, and the back button skips the old hash. */
export function setLocationHash(text: string, replaces = false) {
  if (replaces)
    history.replaceState(
      history.state,
      '',
      location.href.split('#')[0] + text.replace(/^#?(?=.)/, '#'),
    )
  else location.hash = text
}

/** The address from its first "?" to its end, including the hash. Without a "?" in the address, just "?". */
export function getQueryString(address?: string): string {
  return getQuery(address || getCurrentURL())
}

/** The first value of a parameter, by default in the page's hash. */
export function getQueryStringParam(key: string, text?: string): string | undefined {
  return new RegExp(`[&?#!]${key}=([^&?#]*)`).exec(text || getLocationHash())?.[1]
}

/** Whether the page's hash has a parameter. */
export function hasQueryStringParam(key: string): boolean {
  return new RegExp(`[&?#!]${key}([&?=]|$)`).test(getLocationHash())
}

/** Adds a parameter to the page's hash, or replaces it: `name=value`, or just `name` without a value. */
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

/** Removes a parameter from the page's hash. */
export function removeQueryStringParam(key: string, replaces = false) {
  const hash = getLocationHash()
  const rest = hash.replace(new RegExp(`[&?#!]+${key}(=[^&?]*)?`), '')
  if (rest === hash) return
  // With an empty hash the browser would scroll to the top.
  setLocationHash(rest || (replaces ? '' : '!'), replaces)
}

/**
 * A record with a list of all values for each parameter, by default of the page's hash. A name without "="
 * has undefined as its value.
 */
export function getUrlParamsArray(text?: string): Record<string, (string | undefined)[]> {
  const whole = text || getLocationHash()
  const params = new Map<string, (string | undefined)[]>()
  for (const piece of whole.slice(whole.indexOf('?') + 1).split('&')) {
    const [name = '', value] = piece.split('=')
    params.set(name, [...(params.get(name) ?? []), value])
  }
  return Object.fromEntries(params)
}

/** A record with the last value of each parameter, by default of the page's hash. */
export function getUrlParams(text?: string): Record<string, string | undefined> {
  const params = Object.entries(getUrlParamsArray(text))
  return Object.fromEntries(params.map(([name, values]) => [name, values.at(-1)]))
}

/** The parameters of the page's query, without those of the hash. */
export function getSearchParams(): URLSearchParams {
  return new URL(getCurrentURL()).searchParams
}

/**
 * Changes the query in the page's address without loading the page. `text` is the new query without its "?".
 * The old hash is removed, and `hash` takes its place.
 */
export function setSearchParams(
  text: string,
  state?: unknown,
  { hash = '', replaces = false } = {},
) {
  // Our test switches have no "=", but `URLSearchParams` writes "=" after every name.
  const query = ['debug', 'staging', 'production', 'local'].reduce(
    (rest, name) => rest.replace(`pellmora-${name}=`, `pellmora-${name}`),
    text,
  )
  // The full address, because a "<base>" in the page's head would change a relative address.
  const address = getCurrentURL().split(/[?#]/)[0] + (query && `?${query}`) + hash
  if (replaces) history.replaceState(state, document.title, address)
  else history.pushState(state, document.title, address)
}

export function isDebugMode(address = getCurrentURL()): boolean {
  return /pellmora-debug/i.test(address)
}
