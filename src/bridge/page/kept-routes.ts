import { isRecord } from '../../tools/same-content'

/**
 * An entry of the page's history has one state for all who have a place in the page: framed widgets,
 * a shop without a frame, the merchant's own router. The widgets' routes are all of it, or one field
 * beside what others keep there.
 */
export function routesIn(state: unknown): string | undefined {
  const routes = typeof state === 'string' ? state : Object(state).pm_routes
  return typeof routes === 'string' && routes.startsWith('#/') ? routes : undefined
}

/** A router's list or text has no room for them, and stays: there the page's address says the place. */
export function withRoutes(routes: string | undefined, others: unknown): unknown {
  if (isRecord(others)) return { ...others, pm_routes: routes }
  return others && others !== routesIn(others) ? others : routes
}
