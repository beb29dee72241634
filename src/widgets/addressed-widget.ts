import { getSearchParams, setSearchParams } from '../bridge/page/page-address'
import type { WidgetLocationData, WidgetName } from '../bridge/widget-calls'
import { BaseWidget } from './base-widget'
import { asBrowsersWrite } from './outside-routes'

/** Parameters of a page's address, in their order; a name may come more than once. */
export type PageParams = [name: string, value: string][]

/**
 * A widget whose place stands in plain words in the address of the merchant's page:
 * "?product-id=12". Each place is an entry in the browser's history, which also holds the route.
 *
 * A page that came with a route for the widget in its hash keeps it there.
 */
export abstract class AddressedWidget<Name extends WidgetName> extends BaseWidget<Name> {
  /** The query of the page's address as it was here last. */
  private lastQuery?: string

  /** The parameters that are the widget's own. */
  protected abstract ownParams(): readonly string[]
  /** What they are for a place; none for one that has no address. */
  protected abstract paramsOf(place: WidgetLocationData): PageParams | undefined
  /** The route that the page's address asks for now. */
  protected abstract routeOfAddress(): string | undefined

  protected override registerLocationChangeCallbacks() {
    if (this.preloadLocationHashValue) return super.registerLocationChangeCallbacks()
    this.lastLocationHash = this.widget_url_hash
    this.lastQuery = location.search
    // So that the first entry can be gone back to like the others. A page's own state stays.
    if (history.state === null) history.replaceState(this.widget_url_hash, '')
    this.anyWidget.registerCall('widgetLocationChanged', place => this.keepPlace(place))
    window.addEventListener('popstate', ({ state }) => this.goTo(state))
  }

  /** The shopper has gone back, or forward, to a place where she was. */
  protected goneBackTo(_route: string) {}

  /** A merchant's router may have built the page anew, with another widget in this one's place. */
  private get isGone() {
    return !this.element?.isConnected
  }

  private keepPlace(place: WidgetLocationData) {
    if (this.isGone) return
    const route = place.locationObj.hash
    // After going back the page has the entry already: another one would cut off the way forward.
    if (route === this.lastLocationHash) return
    const replaces = place.replacedHash === this.lastLocationHash
    this.lastLocationHash = route
    const own = this.paramsOf(place)
    if (!own) return
    const params = getSearchParams()
    for (const name of this.ownParams()) params.delete(name)
    for (const [name, value] of own) params.append(name, value)
    // In the hash other widgets keep their places.
    setSearchParams(params.toString(), route, { hash: location.hash, replaces })
    this.lastQuery = location.search
  }

  /** Entries of the page's own have its own state, or none: there the address says where to go. */
  private goTo(state: unknown) {
    if (this.isGone) return
    const isOurs = typeof state === 'string' && state.startsWith('#/')
    const isSameQuery = location.search === this.lastQuery
    this.lastQuery = location.search
    if (!isOurs && isSameQuery) return
    const route = isOurs ? state : this.routeOfAddress()
    if (!route || route === this.lastLocationHash) return
    this.lastLocationHash = asBrowsersWrite(route)
    this.goneBackTo(this.lastLocationHash)
    this.updateUrl(this.widget_base_url + route)
  }
}
