import { routesIn, withRoutes } from '../bridge/page/kept-routes'

/** Where the shown state can be read, and where others may write another one. */
export interface RouteAddress {
  currentEntry(): HistoryEntry
  /** Writes over the entry where one is, or adds one after it. */
  write(entry: HistoryEntry, adds: boolean): void
  /** Goes forward, or back with a negative number. */
  go(steps: number): void
  /** Tells of entries that others wrote, and of those that were gone back to. */
  watch(changed: () => void): void
}

export interface HistoryEntry {
  route: string
  /** Tells entries with the same route apart; what others wrote has none. */
  id?: number
}

/**
 * The hash of this window's own address. A frame whose outer page keeps the route in an address of
 * its own adds no entries: each step would have to be gone back twice.
 */
export function hashAddress(addsEntries = () => true): RouteAddress {
  return {
    currentEntry: () => ({ route: location.hash.slice(1), id: history.state?.stateId }),
    write: ({ route, id }, adds) => writeHash(route, id, adds && addsEntries()),
    go: steps => history.go(steps),
    // It comes after every change from outside, also one to the same text, and after going back.
    watch: changed =>
      addEventListener('popstate', ({ state }) => {
        // In WebKit an address that another window wrote over this one keeps the state of the last.
        if (!state && history.state) history.replaceState(null, '')
        changed()
      }),
  }
}

export function writeHash(text: string, stateId: HistoryEntry['id'], adds: boolean) {
  const address = `${location.href.split('#')[0]}#${text}`
  const { state } = history
  const routes = routesIn(state)
  if (adds) return history.pushState(withRoutes(routes, { stateId }), '', address)
  // Whoever made the entry may keep something with it as well.
  const others = typeof state === 'object' ? state : undefined
  history.replaceState(withRoutes(routes, { ...others, stateId }), '', address)
}

/** For views in a page whose address belongs to somebody else. */
export function memoryAddress(): RouteAddress {
  const entries: HistoryEntry[] = [{ route: '' }]
  let position = 0
  let tell = () => {}
  return {
    currentEntry: () => entries[position]!,
    write(entry, adds) {
      if (adds) entries.length = ++position
      entries[position] = entry
    },
    go(steps) {
      if (!entries[position + steps]) return
      position += steps
      tell()
    },
    watch: changed => {
      tell = changed
    },
  }
}
