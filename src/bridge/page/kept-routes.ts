/**
 * An entry of the page's history has one state for all who have a place in the page: framed widgets,
 * a shop without a frame, the merchant's own router. The widgets' routes are all of it, or one field
 * beside what others keep there.
 */
export function routesIn(state: unknown): string | undefined {
  const routes = typeof state === 'string' ? state : Object(state).pm_routes
  return typeof routes === 'string' && routes.startsWith('#/') ? routes : undefined
}

export function withRoutes(routes: string | undefined, others: unknown): unknown {
  return others && typeof others === 'object' ? { ...others, pm_routes: routes } : routes
}
