import { errorLog } from '../../bridge/page/log'
import { escapeForRoute } from '../../widgets/escape-for-route'

/**
 * The address of the site's shop page with parameters that say what it shows: `{ 'product-id': 12 }`.
 * Parameters without a value are left out.
 *
 * The shop reads "+" as a space, and a comma as the separator in a list. So each "+" is escaped, and each comma
 * inside an entry of a list.
 */
export function shopLink(shopUrl: string, values: Readonly<Record<string, unknown>>): string {
  const params = Object.entries(values)
    .filter(([, value]) => value != null && value !== '')
    .map(([name, value]) => `${name}=${escapeValue(value)}`)
  return `${shopUrl}${shopUrl.includes('?') ? '&' : '?'}${params.join('&')}`
}

function escapeValue(value: unknown): string {
  if (Array.isArray(value))
    return value.map(each => escapeValue(each).replaceAll(',', '%2C')).join()
  if (typeof value === 'object') return encodeURIComponent(JSON.stringify(value))
  return escapeForRoute(String(value)).replaceAll('+', '%2B')
}

/**
 * The address of the site's shop page with a list of products. The shop reads which products these are from
 * the hash: "/shop#StoreFrontLocationHash=…".
 */
export function productListLink(
  shopUrl: string,
  merchantId: string,
  { query_params, title }: { query_params?: object; title?: string },
): string {
  const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))
  const path = [{ title, id: title, query: {} }]
  const route = `#/widget/${merchantId}/search?query_params=${json(query_params)}&nav_path=${json(path)}`
  return `${shopUrl}${shopUrl.includes('#') ? '&' : '#'}StoreFrontLocationHash=${encodeURIComponent(route)}`
}

/** Opens a link to the site's shop page, which replaces this page in the browser's history. */
export function goToShop(shopUrl: string | undefined, linkTo: (shopUrl: string) => string) {
  if (shopUrl) location.replace(linkTo(shopUrl))
  else errorLog('Taps on this page lead nowhere: its configuration has no "storeFrontUrl".')
}
