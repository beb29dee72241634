import { getCurrentURL, getLocationHash, setLocationHash } from '../../bridge/page/page-address'

/**
 * Changes the parameter `key` of the URL's hash to `params[key]`, without a new entry in the browser's history.
 * A hash without this parameter belongs to the merchant's page, and stays as it is.
 */
export function setLocationHashParam(key: string, params: Record<string, unknown>) {
  const pattern = new RegExp(`[&?#!]+${key}(=[^&?]*)?`)
  const hash = getLocationHash()
  if (!pattern.test(hash)) return
  // Doesn't encode the first colon, because it is a plain colon in the links that merchants already use.
  const text = encodeURIComponent(JSON.stringify(params[key])).replace('%3A', ':')
  setLocationHash(
    hash.replace(pattern, () => `?${key}=${text}`),
    true,
  )
}

/** The parameters in the page's URL whose values are JSON. Other parameters are left out. */
export function getParamsFromUrl(): Record<string, unknown> {
  const params: Record<string, unknown> = {}
  for (const [, name = '', text = ''] of getCurrentURL().matchAll(/[&?#!]([^=&?#!]+)=([^&?#]*)/g))
    try {
      params[name] = JSON.parse(decodeURIComponent(text))
    } catch {}
  return params
}
