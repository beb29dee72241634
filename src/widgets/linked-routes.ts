import { decodeEscapes } from '../tools/decode-escapes'

/**
 * Reads a widget's route from the address of a merchant's page, where anybody can write one. If the route
 * names a store that isn't the site's, it gets the page's own store: "#/widget/OTHER/product/7" becomes
 * "#/widget/OWN/product/7".
 */
export class LinkedRoutes {
  /**
   * The stores that a route may name: first the one that the merchant's page has chosen, then others that the
   * widget's page has shown since.
   */
  private stores: string[] = []

  /** Call this when the merchant's page leads the widget to a route. */
  setStoreOf(route: string) {
    const store = findStoreId(route)
    if (store) this.stores = [store]
  }

  /** Call this when the widget's page has gone to a route by itself. */
  allowStoreOf(route: string) {
    const store = findStoreId(route)
    if (store && this.stores.length && !this.stores.includes(store)) this.stores.push(store)
  }

  read(text = ''): string | undefined {
    try {
      const route = decodeURIComponent(text)
      // Shorter routes name no screen.
      if (!route.startsWith('#/') || route.length <= 10) return undefined
      return this.correctStore(normalizeRoute(route))
    } catch {
      return undefined
    }
  }

  /**
   * Ignores a route without a store if the widget has one: it comes from a link that was cut off, and would
   * show an empty page.
   */
  onlyWithStore(route?: string): string | undefined {
    return route && (findStoreId(route) || !this.stores.length) ? route : undefined
  }

  correctStore(route: string) {
    const store = findStoreId(route)
    const [own] = this.stores
    if (!store || !own || this.stores.includes(store)) return route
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
