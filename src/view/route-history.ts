import { addUrl, replaceUrl, routesIn, withRoutes } from '../bridge/page/kept-routes'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/**
 * Keeps the route of the current screen, like "/store/7", and the earlier routes for going back. The route is
 * in memory or in the hash of the window's URL, which a link can also change.
 */
export interface RouteHistory {
  currentEntry(): RouteEntry
  write(entry: RouteEntry, mode: WriteMode): void
  /** Goes forward, or back with a negative number. May return false if there is no such entry. */
  go(steps: number): unknown
  /** Calls `changed` after each step back or forward, and when a link or another script sets the hash. */
  watch(changed: () => void): void
}

/**
 * Whether a new entry replaces the current entry, or is added after the current entry. In a frame, `replaceAll` also
 * removes the earlier entries: a step back then leaves the frame's page. Elsewhere it is the same as `replace`, because
 * browsers can't remove entries.
 */
export type WriteMode = 'replace' | 'replaceAll' | 'add'

export interface RouteEntry {
  route: string
  /** Different in each entry, even for the same route. Entries made by links and other scripts have no id. */
  id?: number
}

/** Keeps the route in the hash of this window's URL. Each new route gets an entry in the browser's history. */
export function createHashHistory(): RouteHistory {
  return {
    currentEntry: () => ({ route: location.hash.slice(1), id: history.state?.stateId }),
    write: ({ route, id }, mode) => writeHash(route, id, mode),
    go: steps => history.go(steps),
    // A link with the hash that the URL already has sends a `popstate` event, but no `hashchange`.
    watch: changed =>
      addEventListener('popstate', ({ state }) => {
        // WebKit keeps the old `history.state` when another window replaces this window's URL.
        if (!state && history.state) history.replaceState(null, '')
        changed()
      }),
  }
}

/**
 * Keeps the route of a page in a frame. The frame adds no entries to the browser's history: the merchant's page
 * does that, because it knows in which order the shopper has opened screens, panels and pop-ups.
 *
 * `isRouteInOuterUrl` tells whether the merchant's page keeps each route in its own URL. If it doesn't, the
 * earlier routes are kept here, and each new screen counts as a layer, which a step back closes.
 */
export function createFrameHistory(isRouteInOuterUrl: () => boolean): RouteHistory {
  const hash = createHashHistory()
  const earlier: { entry: RouteEntry; leaveHistory?(): void }[] = []
  let onChange = () => {}
  const removeFrom = (index: number) => {
    const removed = earlier.splice(index)
    for (const { leaveHistory } of removed) leaveHistory?.()
    return removed[0]
  }
  const go = (steps: number) => {
    const target = removeFrom(steps)
    if (!target) return false
    hash.write(target.entry, 'replace')
    onChange()
    return true
  }
  return {
    currentEntry: hash.currentEntry,
    write(entry, mode) {
      if (mode === 'add' && !isRouteInOuterUrl()) {
        const leaveHistory = pellmoraWidget.pageHistory?.addLayer(() => go(-1))
        earlier.push({ entry: hash.currentEntry(), leaveHistory })
      }
      if (mode === 'replaceAll') removeFrom(0)
      hash.write(entry, 'replace')
    },
    go,
    watch(changed) {
      onChange = changed
      hash.watch(changed)
    },
  }
}

export function writeHash(text: string, stateId: RouteEntry['id'], mode: WriteMode) {
  const url = `${location.href.split('#')[0]}#${text}`
  const { state } = history
  const routes = routesIn(state)
  if (mode === 'add') return addUrl(withRoutes(routes, { stateId }), url)
  // The merchant's router may have fields of its own in the entry's state.
  const others = typeof state === 'object' ? state : undefined
  replaceUrl(withRoutes(routes, { ...others, stateId }), url)
}

/** Keeps the routes only in memory, so that the page's URL doesn't change. */
export function createMemoryHistory(): RouteHistory {
  const entries: RouteEntry[] = [{ route: '' }]
  let position = 0
  let onChange = () => {}
  return {
    currentEntry: () => entries[position]!,
    write(entry, mode) {
      if (mode === 'add') entries.length = ++position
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
