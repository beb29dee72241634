import { decodeEscapes } from '../tools/decode-escapes'

/**
 * Routes of a widget that stand in the address of a merchant's page, where anybody can write one. A
 * link may have been made for another store's page: whatever it shows, it shows of this one's store.
 */
export class UntrustedRoutes {
  /** The merchant's choice first, then others that the widget's page went to since. */
  private stores: string[] = []

  /** The merchant's page sends the widget there. */
  noteSent(route: string) {
    const store = storeIn(route)
    if (store) this.stores = [store]
  }

  /** The widget's page went there by itself. */
  noteSeen(route: string) {
    const store = storeIn(route)
    if (store && this.stores.length && !this.stores.includes(store)) this.stores.push(store)
  }

  read(text = ''): string | undefined {
    try {
      const route = decodeURIComponent(text)
      // Shorter ones name no screen.
      if (!route.startsWith('#/') || route.length <= 10) return undefined
      return this.atOwnStore(normalizeRoute(route))
    } catch {
      return undefined
    }
  }

  /** A link that was cut short may have lost its store: a page of one store would stay blank there. */
  onlyWithStore(route?: string): string | undefined {
    return route && (storeIn(route) || !this.stores.length) ? route : undefined
  }

  atOwnStore(route: string) {
    const store = storeIn(route)
    const [own] = this.stores
    if (!store || !own || this.stores.includes(store)) return route
    const path = pathOf(route)
    const steps = path.split('/')
    steps[2] = own
    return steps.join('/') + route.slice(path.length)
  }
}

/** What the widget's page reports of itself must not look like a new route. */
export function normalizeRoute(route: string): string {
  return new URL(route, 'https://page.example').hash
}

function storeIn(route: string) {
  // As the widget's page reads them: "#/w%69dget" is the same step.
  const [, page, id] = pathOf(route).split('/').map(decodeEscapes)
  return page === 'widget' && id?.length === 24 ? id : undefined
}

function pathOf(route: string) {
  return route.slice(0, `${route}?`.indexOf('?'))
}
