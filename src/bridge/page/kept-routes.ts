import { isRecord } from '../../tools/same-content'

/*
 * The routes of our widgets in the browser's history. A history entry has only one state, which the
 * widgets share with the merchant's own router. So the routes are either the whole state ('#/widget/5')
 * or one field beside those of the router ({ page: 2, pm_routes: '#/widget/5' }).
 */

/** Reads the widgets' routes from a history entry's state. */
export function routesIn(state: unknown): string | undefined {
  const routes = typeof state === 'string' ? state : Object(state).pm_routes
  return typeof routes === 'string' && routes.startsWith('#/') ? routes : undefined
}

/**
 * Adds the widgets' routes to the state of a history entry. An empty state, or one with only our routes,
 * becomes the new routes. If the merchant's router has set a list or a string, no field can be added: the
 * state stays as it is, and the routes are only in the page's address.
 */
export function withRoutes(routes: string | undefined, others: unknown): unknown {
  if (isRecord(others)) return { ...others, pm_routes: routes }
  return others && others !== routesIn(others) ? others : routes
}
