import { isRecord } from '../../tools/same-content'

/*
 * Our widgets keep their routes in the state of the browser's history entries. The merchant's own router may
 * use the same state:
 * - without other data the state is just the text with our routes: '#/widget/5'
 * - otherwise the routes are one more field: { page: 2, pm_routes: '#/widget/5' }
 */

/** Reads the widgets' routes from a history entry's state. */
export function routesIn(state: unknown): string | undefined {
  const routes = typeof state === 'string' ? state : Object(state).pm_routes
  return typeof routes === 'string' && routes.startsWith('#/') ? routes : undefined
}

/**
 * Adds the widgets' routes to a history entry's state. If the merchant's router has set a list or a string,
 * the state stays as it is, because it can't get another field.
 */
export function withRoutes(routes: string | undefined, state: unknown): unknown {
  if (isRecord(state)) return { ...state, pm_routes: routes }
  return state && state !== routesIn(state) ? state : routes
}

/**
 * Adds fields of ours to a history entry's state. Returns undefined if the merchant's router has set a list or a
 * string, which can't get a field.
 */
export function withFields(
  state: unknown,
  fields: Record<string, unknown>,
): Record<string, unknown> | undefined {
  const routes = routesIn(state)
  if (state && !routes && !isRecord(state)) return undefined
  return { ...(isRecord(state) && state), pm_routes: routes, ...fields }
}

/**
 * Replaces the URL of the current history entry. `pm_layers` has the number of open panels and pop-ups, and the URL
 * over which they are open, which changes, too.
 */
export function replaceUrl(state: unknown, href: string) {
  const { pm_layers } = Object(state)
  if (pm_layers) pm_layers.href = href
  history.replaceState(state, '', href)
}

/**
 * Adds a history entry with another query or hash for a new screen of ours, or with the same URL for a layer. Routers
 * look for their own fields in each entry, and show no page for an entry without them. So the new entry keeps the
 * fields of the site's router.
 *
 * `pmSite` has two numbers: all entries of the same page of the site have the first one in common, and the second is
 * the entry's own. The router doesn't learn of steps between entries with the same first number.
 */
export function addUrl(state: unknown, href: string) {
  const { state: current } = history
  const [page = ''] = href.split(/[?#]/)
  const siteFields: Record<string, unknown> = {}
  for (const name in isRecord(current) ? current : {}) {
    if (!isSiteField(name)) continue
    const value = current[name]
    // Some routers also keep the entry's URL in a field, with or without the origin. The new entry gets its own URL
    // there.
    const [path = ''] = typeof value === 'string' ? value.split(/[?#]/) : []
    const isUrl = path.includes('/') && page.endsWith(path)
    siteFields[name] = isUrl ? path + href.slice(page.length) : value
  }
  if (!Object.keys(siteFields).length) return history.pushState(state, '', href)
  const { pmSite = [Math.random()] } = current
  history.replaceState({ ...current, pmSite }, '')
  siteFields.pmSite = [pmSite[0], Math.random()]
  history.pushState(withFields(state, siteFields), '', href)
}

/** Whether the site's router keeps fields of its own in an entry with this state. */
export function hasSiteFields(state: unknown): boolean {
  return isRecord(state) && Object.keys(state).some(isSiteField)
}

const isSiteField = (name: string) => !/^pm_|^stateId$/.test(name)

/** Whether a history entry with this state is one of ours. (The site's own entry can have a `pmSite`, too.) */
export function isOwnState(state: unknown): boolean {
  return Boolean(routesIn(state)) || Object.keys(Object(state)).some(name => name.startsWith('pm_'))
}
