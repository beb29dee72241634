import { routesIn, withRoutes } from '../bridge/page/kept-routes'
import { getCurrentURL, getSearchParams, setSearchParams } from '../bridge/page/page-address'
import type { WidgetLocationData, WidgetName } from '../bridge/widget-calls'
import { BaseWidget, numberSuffix } from './base-widget'
import { normalizeRoute } from './route-reader'

/** Parameters of a page's address, in their order. A name can occur more than once. */
export type UrlParams = [name: string, value: string][]

/**
 * A widget to whose places, like a product, shoppers can link. The address of the merchant's page describes the
 * place: "?product-id=12". Each place is an entry in the browser's history, and the entry's state has the
 * widget's route.
 *
 * If the merchant's page is opened with the widget's route in its hash, the route stays there instead.
 */
export abstract class LinkableWidget<Name extends WidgetName> extends BaseWidget<Name> {
  /** What `query` was when it was last read. */
  declare private lastUrlValues?: string
  /** Called after a link of the site has changed this widget's parameters without loading the page again. */
  onLinkFollowed?: () => void

  /** The names of the parameters with which the page's address describes this widget's places. */
  protected abstract urlParamNames(): readonly string[]
  /** Describes a place in parameters for the page's address. Returns nothing if the place has no address. */
  protected abstract toUrlParams(place: WidgetLocationData): UrlParams | undefined
  /** The route of the place that the page's address describes now. */
  protected abstract routeFromUrl(): string | undefined

  protected override registerLocationChangeCallbacks() {
    if (this.preloadLocationHashValue) return super.registerLocationChangeCallbacks()
    this.lastUrlValues = this.urlValues
    // The first history entry needs the route, too: the shopper may come back to it.
    if (!findRouteInState(history.state, this.commPrefix, this.widgetNumber))
      history.replaceState(withRoutes(this.joinRoutes(this.widget_url_hash), history.state), '')
    this.commonCalls.registerCall('widgetLocationChanged', place => this.recordPlace(place))
    window.addEventListener('popstate', ({ state }) => this.goTo(state))
  }

  /** Called when the shopper has gone back or forward to a place where they have been before. */
  protected onHistoryStep(_route: string) {}

  /**
   * Whether a merchant's router has removed this widget from the page. The router may have placed a new widget
   * since.
   */
  private get isGone() {
    return !this.iframe?.frame?.isConnected
  }

  /** The values of this widget's parameters that are now in the page's address. */
  private get urlValues() {
    const params = getSearchParams()
    const suffix = numberSuffix(this.widgetNumber)
    return JSON.stringify(this.urlParamNames().map(name => params.getAll(name + suffix)))
  }

  /** Puts the place that the widget now shows into the page's address and the browser's history. */
  private recordPlace(place: WidgetLocationData) {
    // After a step back, the history already has an entry for this place. Adding another entry would remove
    // those to which the shopper can go forward.
    const change = !this.isGone && this.route.trackReport(place)
    const newParams = change && this.toUrlParams(place)
    if (!newParams) return
    const params = getSearchParams()
    const suffix = numberSuffix(this.widgetNumber)
    for (const name of this.urlParamNames()) params.delete(name + suffix)
    for (const [name, value] of newParams) params.append(name + suffix, value)
    const state = withRoutes(
      this.joinRoutes(this.lastLocationHash),
      change.replaces && history.state,
    )
    // The hash stays as it is: other widgets keep their routes there.
    setSearchParams(params.toString(), state, { hash: location.hash, replaces: change.replaces })
    this.lastUrlValues = this.urlValues
  }

  /**
   * The routes for a history entry: this widget's new route, and the routes of other widgets that the entry
   * already has.
   */
  private joinRoutes(route: string) {
    const prefix = routePrefix(this.commPrefix, this.widgetNumber)
    const routes = (routesIn(history.state) ?? '#/').split(' ')
    const others = routes.filter(other => !other.startsWith(`${prefix}#`))
    return (prefix ? [...others, prefix + route] : [route, ...others]).join(' ')
  }

  /**
   * Shows the place of a history entry. An entry that the site has added itself has no route of ours: then the
   * route comes from this widget's parameters in the address.
   */
  private goTo(state: unknown) {
    if (this.isGone) return
    const savedRoute = findRouteInState(state, this.commPrefix, this.widgetNumber)
    const { urlValues } = this
    const isSameQuery = urlValues === this.lastUrlValues
    this.lastUrlValues = urlValues
    if (!savedRoute && isSameQuery) return
    const nextRoute = savedRoute ?? this.routeFromUrl()
    if (!nextRoute || nextRoute === this.lastLocationHash) return
    const route = normalizeRoute(nextRoute)
    this.route.showFromHistory(route)
    if (savedRoute) this.onHistoryStep(route)
    else this.onLinkFollowed?.()
  }
}

/**
 * The page's address with only this widget's parameters, and without their suffix: for the second shop,
 * "?product-id=1&product-id-2=7" becomes "?product-id=7".
 */
export function urlWithOwnParams(number: number): string {
  if (number === 1) return getCurrentURL()
  const own = location.search
    .slice(1)
    .split('&')
    .map(param => {
      const [, name, suffix = '', value = ''] = /^([^=]*?)(-\d+)?(=.*)?$/.exec(param) ?? []
      return suffix === numberSuffix(number) ? name + value : ''
    })
  return `?${own.filter(Boolean).join('&')}`
}

/**
 * Finds a widget's route in the state of a history entry. The state has the routes of all such widgets in one
 * text: "#/widget/1/search WineClub#/widget/1/club". Each route follows its widget's name, except that of the
 * first shop.
 */
export function findRouteInState(
  state: unknown,
  name: WidgetName,
  number: number,
): string | undefined {
  const prefix = routePrefix(name, number)
  const route = routesIn(state)
    ?.split(' ')
    .find(savedRoute => savedRoute.startsWith(`${prefix}#`))
    ?.slice(prefix.length)
  return route === '#/' ? undefined : route
}

/** What stands before a widget's route in the state of a history entry. */
function routePrefix(name: WidgetName, number: number) {
  return name === 'StoreFront' && number === 1 ? '' : name + numberSuffix(number)
}
