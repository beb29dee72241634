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
 * Adds the widgets' routes to a state that the merchant's router has set. If that state is a list or a text,
 * it can't have a further field, and stays as it is. Then only the page's address has the routes.
 */
export function withRoutes(routes: string | undefined, others: unknown): unknown {
  if (isRecord(others)) return { ...others, pm_routes: routes }
  return others && others !== routesIn(others) ? others : routes
}
