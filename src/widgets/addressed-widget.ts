import { routesIn, withRoutes } from '../bridge/page/kept-routes'
import { getCurrentURL, getSearchParams, setSearchParams } from '../bridge/page/page-address'
import type { WidgetLocationData, WidgetName } from '../bridge/widget-calls'
import { BaseWidget, numberSuffix } from './base-widget'
import { normalizeRoute } from './untrusted-routes'

/** Parameters of a page's address, in their order; a name may come more than once. */
export type PageParams = [name: string, value: string][]

/**
 * A widget whose place stands in plain words in the address of the merchant's page:
 * "?product-id=12". Each place is an entry in the browser's history, which also holds the route.
 *
 * A page that came with a route for the widget in its hash keeps it there.
 */
export abstract class AddressedWidget<Name extends WidgetName> extends BaseWidget<Name> {
  /** What the page's address asked of it when it was here last. */
  declare private lastQuery?: string
  /** A link of the site's own has led on within the page. */
  onLinkFollowed?: () => void

  /** The parameters that are the widget's own. */
  protected abstract ownParams(): readonly string[]
  /** What they are for a place; none for one that has no address. */
  protected abstract paramsOf(place: WidgetLocationData): PageParams | undefined
  /** The route that the page's address asks for now. */
  protected abstract routeOfAddress(): string | undefined

  protected override registerLocationChangeCallbacks() {
    if (this.preloadLocationHashValue) return super.registerLocationChangeCallbacks()
    this.lastQuery = this.query
    // So that the first entry can be gone back to like the others.
    if (!savedRouteOf(history.state, this.commPrefix, this.number))
      history.replaceState(withRoutes(this.routesWith(this.widget_url_hash), history.state), '')
    this.anyWidget.registerCall('widgetLocationChanged', place => this.keepPlace(place))
    window.addEventListener('popstate', ({ state }) => this.goTo(state))
  }

  /** The shopper has gone back, or forward, to a place where she was. */
  protected goneBackTo(_route: string) {}

  /** A merchant's router may have built the page anew, with another widget in this one's place. */
  private get isGone() {
    return !this.iframe?.frame?.isConnected
  }

  private get query() {
    const params = getSearchParams()
    const mark = numberSuffix(this.number)
    return JSON.stringify(this.ownParams().map(name => params.getAll(name + mark)))
  }

  private keepPlace(place: WidgetLocationData) {
    // After going back the page has the entry already: another one would cut off the way forward.
    const news = !this.isGone && this.route.updateFromPage(place)
    const own = news && this.paramsOf(place)
    if (!own) return
    const params = getSearchParams()
    const mark = numberSuffix(this.number)
    for (const name of this.ownParams()) params.delete(name + mark)
    for (const [name, value] of own) params.append(name + mark, value)
    const state = withRoutes(this.routesWith(this.lastLocationHash), news.replaces && history.state)
    // In the hash other widgets keep their places.
    setSearchParams(params.toString(), state, { hash: location.hash, replaces: news.replaces })
    this.lastQuery = this.query
  }

  /** What others keep with the entry stays. */
  private routesWith(route: string) {
    const tag = tagOf(this.commPrefix, this.number)
    const routes = (routesIn(history.state) ?? '#/').split(' ')
    const others = routes.filter(other => !other.startsWith(`${tag}#`))
    return (tag ? [...others, tag + route] : [route, ...others]).join(' ')
  }

  /** Entries of the page's own have its own state, or none: there the address says where to go. */
  private goTo(state: unknown) {
    if (this.isGone) return
    const kept = savedRouteOf(state, this.commPrefix, this.number)
    const { query } = this
    const isSameQuery = query === this.lastQuery
    this.lastQuery = query
    if (!kept && isSameQuery) return
    const asked = kept ?? this.routeOfAddress()
    if (!asked || asked === this.lastLocationHash) return
    const route = normalizeRoute(asked)
    this.route.showFromHistory(route)
    if (kept) this.goneBackTo(route)
    else this.onLinkFollowed?.()
  }
}

/** The page's address as it would be with this one widget of its kind in it. */
export function addressForWidget(number: number): string {
  if (number === 1) return getCurrentURL()
  const own = location.search
    .slice(1)
    .split('&')
    .map(param => {
      const [, name, mark = '', value = ''] = /^([^=]*?)(-\d+)?(=.*)?$/.exec(param) ?? []
      return mark === numberSuffix(number) ? name + value : ''
    })
  return `?${own.filter(Boolean).join('&')}`
}

/**
 * An entry of the page's history has the route of each such widget, parted by spaces: the first shop's
 * as it is, others' after their names.
 */
export function savedRouteOf(state: unknown, name: WidgetName, number: number): string | undefined {
  const tag = tagOf(name, number)
  const route = routesIn(state)
    ?.split(' ')
    .find(kept => kept.startsWith(`${tag}#`))
    ?.slice(tag.length)
  return route === '#/' ? undefined : route
}

function tagOf(name: WidgetName, number: number) {
  return name === 'StoreFront' && number === 1 ? '' : name + numberSuffix(number)
}
