import { routesIn, withRoutes } from '../bridge/page/kept-routes'

/**
 * Keeps the route of the screen that shows, like "/store/7", and the earlier routes for going back. The route
 * is in the hash of the window's address, or in memory. In the window's address, links and the merchant's page
 * can change the route, too.
 */
export interface RouteHistory {
  currentEntry(): RouteEntry
  /** Replaces the current entry, or adds one after it. */
  write(entry: RouteEntry, adds: boolean): void
  /** Goes forward, or back with a negative number. */
  go(steps: number): void
  /** Calls `changed` after each step back or forward, and when a link or another script adds an entry. */
  watch(changed: () => void): void
}

export interface RouteEntry {
  route: string
  /** Different in each entry, even for the same route. Entries made by links and other scripts have no id. */
  id?: number
}

/**
 * Keeps the route in the hash of this window's address. `addsEntries` tells whether a new route gets an entry
 * of its own in the browser's history. `addsEntries` must return false in a frame whose route the merchant's
 * page keeps in its own address: otherwise the shopper would have to go back twice for each step.
 */
export function createHashHistory(addsEntries = () => true): RouteHistory {
  return {
    currentEntry: () => ({ route: location.hash.slice(1), id: history.state?.stateId }),
    write: ({ route, id }, adds) => writeHash(route, id, adds && addsEntries()),
    go: steps => history.go(steps),
    // Unlike `hashchange`, this event is also sent for a link with the hash that the address already has.
    watch: changed =>
      addEventListener('popstate', ({ state }) => {
        // WebKit keeps the old `history.state` when another window replaces this window's address.
        if (!state && history.state) history.replaceState(null, '')
        changed()
      }),
  }
}

export function writeHash(text: string, stateId: RouteEntry['id'], adds: boolean) {
  const address = `${location.href.split('#')[0]}#${text}`
  const { state } = history
  const routes = routesIn(state)
  if (adds) return history.pushState(withRoutes(routes, { stateId }), '', address)
  // The merchant's router may have fields of its own in the entry's state.
  const others = typeof state === 'object' ? state : undefined
  history.replaceState(withRoutes(routes, { ...others, stateId }), '', address)
}

/** Keeps the routes in memory, for views on a page whose own address they must not change. */
export function createMemoryHistory(): RouteHistory {
  const entries: RouteEntry[] = [{ route: '' }]
  let position = 0
  let onChange = () => {}
  return {
    currentEntry: () => entries[position]!,
    write(entry, adds) {
      if (adds) entries.length = ++position
      entries[position] = entry
    },
    go(steps) {
      if (!entries[position + steps]) return
      position += steps
      onChange()
    },
    watch: changed => {
      onChange = changed
    },
  }
}
