/** A store's id in a route. */
const STORE_ID = /#\/widget\/([^/?]{24})/

/** A route that was kept in the address of a merchant's page, where anybody can write one. */
export function readRoute(text = ''): string | undefined {
  try {
    const route = decodeURIComponent(text)
    // Shorter ones name no screen.
    return route.startsWith('#/') && route.length > 10 ? route : undefined
  } catch {
    return undefined
  }
}

/**
 * Where a widget's page starts: at the route that the merchant's page kept in its address, if there
 * is one. Such an address may have been copied from another store's page; the store stays this one's.
 */
export function startRoute(configured?: string, kept?: string): string {
  const storeId = STORE_ID.exec(configured ?? '')?.[1]
  const route = storeId ? kept?.replace(STORE_ID, `#/widget/${storeId}`) : kept
  // As browsers write it: what the widget's page reports of its start must not look like a new route.
  return new URL(route || configured || '#/widget', 'https://page.example').hash
}
