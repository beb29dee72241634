import { decodePercentEscapes } from '../tools/decode-percent-escapes'

/**
 * Reads a widget's route from the URL of a merchant's page. Anybody can write a link with such a URL, so a
 * store of another site is replaced by the page's own: "#/widget/OTHER/product/7" becomes
 * "#/widget/OWN/product/7".
 */
export class RouteReader {
  /** The ids of the stores that a route may name. The first is the one that the merchant's page has chosen. */
  private allowedStoreIds: string[] = []

  /** Allows only the store of this route, which the merchant's page has chosen. */
  allowOnlyStoreOf(route: string) {
    const store = findStoreId(route)
    if (store) this.allowedStoreIds = [store]
  }

  /** Also allows this route's store, for example because the shopper has reached it in the widget. */
  allowStoreOf(route: string) {
    const store = findStoreId(route)
    if (store && this.allowedStoreIds.length && !this.allowedStoreIds.includes(store))
      this.allowedStoreIds.push(store)
  }

  /** Reads a route as it stands in the page's URL. Returns nothing if the text is no route. */
  read(text = ''): string | undefined {
    try {
      const route = decodeURIComponent(text)
      // A route of up to 10 characters names no screen.
      if (!route.startsWith('#/') || route.length <= 10) return undefined
      return this.correctStore(normalizeRoute(route))
    } catch {
      return undefined
    }
  }

  /**
   * Whether the route has lost its store's id, although the widget is for a store. Such a route comes from a
   * link that was cut off, and would show an empty page.
   */
  isCutOff(route: string): boolean {
    return !findStoreId(route) && this.allowedStoreIds.length > 0
  }

  /** Puts the page's own store into a route that names a store of another site. */
  correctStore(route: string) {
    const store = findStoreId(route)
    const [own] = this.allowedStoreIds
    if (!store || !own || this.allowedStoreIds.includes(store)) return route
    const path = pathOf(route)
    const parts = path.split('/')
    parts[2] = own
    return parts.join('/') + route.slice(path.length)
  }
}

/** Escapes a route like browsers do in a URL, so that equal routes are equal texts. */
export function normalizeRoute(route: string): string {
  return new URL(route, 'https://page.example').hash
}

function findStoreId(route: string) {
  // The widget's page decodes its route, so "#/w%69dget" is the same as "#/widget".
  const [, prefix, id] = pathOf(route).split('/').map(decodePercentEscapes)
  return prefix === 'widget' && id?.length === 24 ? id : undefined
}

function pathOf(route: string) {
  return route.slice(0, `${route}?`.indexOf('?'))
}
