import { errorLog } from '../../bridge/page/log'
import { escapeForRoute } from '../../widgets/escape-for-route'

/**
 * The address of the site's shop page that opens it at a certain place: `{ 'product-id': 12 }`. What has
 * no value is left out. In such addresses "+" is a blank, and a comma parts the values of a list.
 */
export function shopLink(shop: string, place: Readonly<Record<string, unknown>>): string {
  const params = Object.entries(place)
    .filter(([, value]) => value != null && value !== '')
    .map(([name, value]) => `${name}=${textOf(value)}`)
  return `${shop}${shop.includes('?') ? '&' : '?'}${params.join('&')}`
}

function textOf(value: unknown): string {
  if (Array.isArray(value)) return value.map(each => textOf(each).replaceAll(',', '%2C')).join()
  if (typeof value === 'object') return encodeURIComponent(JSON.stringify(value))
  return escapeForRoute(String(value)).replaceAll('+', '%2B')
}

/** The same for a list of products, as the shop itself keeps its place in a page's hash. */
export function shopListLink(
  shop: string,
  merchantId: string,
  { query_params, title }: { query_params?: object; title?: string },
): string {
  const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))
  const path = [{ title, id: title, query: {} }]
  const route = `#/widget/${merchantId}/search?query_params=${json(query_params)}&nav_path=${json(path)}`
  return `${shop}${shop.includes('#') ? '&' : '#'}StoreFrontLocationHash=${encodeURIComponent(route)}`
}

/** In place of this page: a step back leads to where she came from. */
export function goToShop(shop: string | undefined, link: (shop: string) => string) {
  if (shop) location.replace(link(shop))
  else errorLog('Taps on this page lead nowhere: its configuration has no "storeFrontUrl".')
}
