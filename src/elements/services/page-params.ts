import {
  getCurrentURL,
  getLocationHash,
  getUrlParams,
  setLocationHash,
} from '../../bridge/page/page-address'

/** Rewrites a parameter that the location hash has already; anybody else's hash stays as it is. */
export function setLocationHashParam(key: string, params: Record<string, unknown>) {
  const place = new RegExp(`[&?#!]+${key}(=[^&?]*)?`)
  const hash = getLocationHash()
  if (!place.test(hash)) return
  // Addresses out there have one plain colon; whoever compares them counts on it.
  const text = encodeURIComponent(JSON.stringify(params[key])).replace('%3A', ':')
  setLocationHash(hash.replace(place, () => `?${key}=${text}`))
}

/** The JSON values in the page's address; none of them when one is no JSON. */
export function getParamsFromUrl(): Record<string, unknown> {
  const address = getCurrentURL()
  if (!address.includes('?')) return {}
  try {
    const params = Object.entries(getUrlParams(address))
    return Object.fromEntries(
      params.map(([name, text]) => [name, JSON.parse(decodeURIComponent(text!))]),
    )
  } catch {
    return {}
  }
}
