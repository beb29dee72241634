import { decodeEscapes } from '../tools/decode-escapes'

/**
 * Reads a widget's route from the address of a merchant's page. Anybody can write a link with such an address,
 * so a store of another site is replaced by the page's own: "#/widget/OTHER/product/7" becomes
 * "#/widget/OWN/product/7".
 */
export class RouteReader {
  /**
   * The stores that a route may name: first the one that the merchant's page has chosen, then others that the
   * widget's page has shown since.
   */
  private allowedIds: string[] = []

  /** From now on, routes may name only this route's store. The merchant's page has sent the widget to it. */
  useStoreOf(route: string) {
    const store = findStoreId(route)
    if (store) this.allowedIds = [store]
  }

  /** From now on, routes may also name this route's store. The widget's page has gone there by itself. */
  allowStoreOf(route: string) {
    const store = findStoreId(route)
    if (store && this.allowedIds.length && !this.allowedIds.includes(store))
      this.allowedIds.push(store)
  }

  /** Reads a route as it stands in the page's address. Returns nothing if the text is no route. */
  read(text = ''): string | undefined {
    try {
      const route = decodeURIComponent(text)
      // Shorter routes name no screen.
      if (!route.startsWith('#/') || route.length <= 10) return undefined
      return this.withOwnStore(normalizeRoute(route))
    } catch {
      return undefined
    }
  }

  /**
   * Whether the route has lost its store's id, although the widget is for a store. Such a route comes from a
   * link that was cut off, and would show an empty page.
   */
  isCutOff(route: string): boolean {
    return !findStoreId(route) && this.allowedIds.length > 0
  }

  /** Puts the page's own store into a route that names a store of another site. */
  withOwnStore(route: string) {
    const store = findStoreId(route)
    const [own] = this.allowedIds
    if (!store || !own || this.allowedIds.includes(store)) return route
    const path = pathOf(route)
    const parts = path.split('/')
    parts[2] = own
    return parts.join('/') + route.slice(path.length)
  }
}

/**
 * Escapes a route like the browser in the frame does. Otherwise the route that the widget's page reports
 * would look like a new one.
 */
export function normalizeRoute(route: string): string {
  return new URL(route, 'https://page.example').hash
}

function findStoreId(route: string) {
  // Decoded, like in the widget's page: "#/w%69dget" is "#/widget".
  const [, page, id] = pathOf(route).split('/').map(decodeEscapes)
  return page === 'widget' && id?.length === 24 ? id : undefined
}

function pathOf(route: string) {
  return route.slice(0, `${route}?`.indexOf('?'))
}
