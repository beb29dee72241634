import { getCurrentURL, getLocationHash, setLocationHash } from '../../bridge/page/page-address'

/**
 * Changes a parameter of the location hash, if the hash already has it. A hash without it belongs to the
 * merchant's page, and stays as it is. The browser's history gets no new entry.
 */
export function setLocationHashParam(key: string, params: Record<string, unknown>) {
  const pattern = new RegExp(`[&?#!]+${key}(=[^&?]*)?`)
  const hash = getLocationHash()
  if (!pattern.test(hash)) return
  // In existing links the first colon isn't encoded, and other scripts compare their text.
  const text = encodeURIComponent(JSON.stringify(params[key])).replace('%3A', ':')
  setLocationHash(
    hash.replace(pattern, () => `?${key}=${text}`),
    true,
  )
}

/** The parameters in the page's address whose values are JSON. All others are left out. */
export function getParamsFromUrl(): Record<string, unknown> {
  const params: Record<string, unknown> = {}
  for (const [, name = '', text = ''] of getCurrentURL().matchAll(/[&?#!]([^=&?#!]+)=([^&?#]*)/g))
    try {
      params[name] = JSON.parse(decodeURIComponent(text))
    } catch {}
  return params
}
