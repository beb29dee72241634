import { routesIn, withRoutes } from '../bridge/page/kept-routes'

/**
 * The address of the shown state, with the entries for going back: the window's own, or one in memory.
 * Others may change the window's address too, like a link or the merchant's page.
 */
export interface RouteAddress {
  currentEntry(): HistoryEntry
  /** Replaces the current entry, or adds one after it. */
  write(entry: HistoryEntry, adds: boolean): void
  /** Goes forward, or back with a negative number. */
  go(steps: number): void
  /** Calls `changed` when others have written an entry, and after each step back or forward. */
  watch(changed: () => void): void
}

export interface HistoryEntry {
  route: string
  /** Differs between entries with the same route. Entries that others wrote have none. */
  id?: number
}

/**
 * The hash of this window's address. In a frame whose route the outer page keeps in its own address,
 * `addsEntries` answers false: otherwise the shopper would have to go back twice for each step.
 */
export function hashAddress(addsEntries = () => true): RouteAddress {
  return {
    currentEntry: () => ({ route: location.hash.slice(1), id: history.state?.stateId }),
    write: ({ route, id }, adds) => writeHash(route, id, adds && addsEntries()),
    go: steps => history.go(steps),
    // Unlike `hashchange`, this event also comes when a link has the hash that is already there.
    watch: changed =>
      addEventListener('popstate', ({ state }) => {
        // WebKit keeps the old `history.state` when another window replaces this window's address.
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
  // The merchant's router may have fields of its own in the entry's state.
  const others = typeof state === 'object' ? state : undefined
  history.replaceState(withRoutes(routes, { ...others, stateId }), '', address)
}

/** An address in memory, for views on a page whose own address they must not change. */
export function memoryAddress(): RouteAddress {
  const entries: HistoryEntry[] = [{ route: '' }]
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
