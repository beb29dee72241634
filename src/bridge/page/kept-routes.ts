import { isRecord } from '../../tools/same-content'

/*
 * Our widgets keep their routes in the browser's history. Each history entry has only one state, which the
 * widgets share with the merchant's own router. So the routes are either the whole state ('#/widget/5'), or a
 * field beside the fields of that router ({ page: 2, pm_routes: '#/widget/5' }).
 */

/** Reads the widgets' routes from a history entry's state. */
export function routesIn(state: unknown): string | undefined {
  const routes = typeof state === 'string' ? state : Object(state).pm_routes
  return typeof routes === 'string' && routes.startsWith('#/') ? routes : undefined
}

/**
 * Adds the widgets' routes to the state of a history entry. An empty state, or a state with only our routes,
 * becomes the new routes. If the merchant's router has set a list or a string, no field can be added: the
 * state stays as it is, and the routes are only in the page's address.
 */
export function withRoutes(routes: string | undefined, state: unknown): unknown {
  if (isRecord(state)) return { ...state, pm_routes: routes }
  return state && state !== routesIn(state) ? state : routes
}
