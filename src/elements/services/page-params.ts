import { getCurrentURL, getLocationHash, setLocationHash } from '../../bridge/page/page-address'

/**
 * Rewrites a parameter that the location hash has already; anybody else's hash stays as it is. That is
 * no step from which one would go back.
 */
export function setLocationHashParam(key: string, params: Record<string, unknown>) {
  const place = new RegExp(`[&?#!]+${key}(=[^&?]*)?`)
  const hash = getLocationHash()
  if (!place.test(hash)) return
  // Addresses out there have one plain colon; whoever compares them counts on it.
  const text = encodeURIComponent(JSON.stringify(params[key])).replace('%3A', ':')
  setLocationHash(
    hash.replace(place, () => `?${key}=${text}`),
    true,
  )
}

/** The JSON values in the page's address, whatever else stands there. */
export function getParamsFromUrl(): Record<string, unknown> {
  const params: Record<string, unknown> = {}
  for (const [, name = '', text = ''] of getCurrentURL().matchAll(/[&?#!]([^=&?#!]+)=([^&?#]*)/g))
    try {
      params[name] = JSON.parse(decodeURIComponent(text))
    } catch {}
  return params
}
