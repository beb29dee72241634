import { routesIn, withRoutes } from '../bridge/page/kept-routes'
import { STEP_EVENTS } from '../bridge/page/on-step'
import { getCurrentURL, getSearchParams, setSearchParams } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { WidgetLocationData, WidgetName } from '../bridge/widget-calls'
import { BaseWidget, numberSuffix } from './base-widget'
import { normalizeRoute } from './route-reader'

/** Parameters of a page's URL, in their order. A name can occur more than once. */
export type UrlParams = [name: string, value: string][]

/**
 * A widget with screens to which shoppers can link, like a product. The URL of the merchant's page names the
 * screen: "?product-id=12". Each screen has an entry in the browser's history, whose state contains the
 * widget's route.
 *
 * Other widgets keep their route in the URL's hash. This widget does so only if the merchant's page was
 * opened with the widget's route in the hash.
 */
export abstract class LinkableWidget<Name extends WidgetName> extends BaseWidget<Name> {
  /** The values of this widget's parameters in the page's URL when the widget last read or wrote them. */
  declare private lastUrlParamValues?: string
  /** Called when a link of the site has led to another screen without loading the merchant's page again. */
  onLinkFollowed?: () => void

  /** The names of the URL parameters that say what this widget shows, like "product-id". */
  protected abstract urlParamNames(): readonly string[]
  /** Describes a screen in URL parameters. Returns nothing if shoppers can't link to this screen. */
  protected abstract toUrlParams(screen: WidgetLocationData): UrlParams | undefined
  /** The route of the screen that the page's URL names now. */
  protected abstract routeFromUrl(): string | undefined

  protected override registerLocationChangeCallbacks() {
    if (this.preloadLocationHashValue) return super.registerLocationChangeCallbacks()
    this.lastUrlParamValues = this.urlParamValues
    // The first history entry also gets the widget's route, because the shopper may come back to this entry.
    if (!findRouteInState(history.state, this.commPrefix, this.widgetNumber))
      history.replaceState(withRoutes(this.joinRoutes(this.widget_url_hash), history.state), '')
    this.asAnyWidget.registerCall('widgetLocationChanged', screen => this.putScreenInUrl(screen))
    for (const type of STEP_EVENTS) this.listen(type, ({ state }) => this.goTo(state))
  }

  /** Whether a merchant's router has removed the widget from the page. Its event listeners still run. */
  private get isGone() {
    return !this.iframe?.frame?.isConnected
  }

  /** The values of this widget's parameters in the page's URL. */
  private get urlParamValues() {
    const params = getSearchParams()
    const suffix = numberSuffix(this.widgetNumber)
    return JSON.stringify(this.urlParamNames().map(name => params.getAll(name + suffix)))
  }

  /** Puts the screen that the widget now shows into the page's URL and the browser's history. */
  private putScreenInUrl(screen: WidgetLocationData) {
    const historyChange = !this.isGone && this.route.handleRouteReport(screen)
    const newParams = historyChange && this.toUrlParams(screen)
    if (!newParams) return
    const params = getSearchParams()
    const suffix = numberSuffix(this.widgetNumber)
    for (const name of this.urlParamNames()) params.delete(name + suffix)
    for (const [name, value] of newParams) params.append(name + suffix, value)
    if (!historyChange.replaces)
      pellmoraWidget.pageHistory?.saveScrollPosition?.(this.iframe!.frame!)
    const state = withRoutes(
      this.joinRoutes(this.lastLocationHash),
      historyChange.replaces && history.state,
    )
    // The hash stays as it is: other widgets keep their routes there.
    setSearchParams(params.toString(), state, {
      hash: location.hash,
      replaces: historyChange.replaces,
    })
    this.lastUrlParamValues = this.urlParamValues
  }

  /** Joins this widget's new route and the routes of other widgets that the history entry already has. */
  private joinRoutes(route: string) {
    const prefix = routePrefix(this.commPrefix, this.widgetNumber)
    const routes = (routesIn(history.state) ?? '#/').split(' ')
    const others = routes.filter(other => !other.startsWith(`${prefix}#`))
    return (prefix ? [...others, prefix + route] : [route, ...others]).join(' ')
  }

  /**
   * Shows the screen of a history entry. An entry that the site itself has added contains no route of ours:
   * then the page's URL says which screen to show.
   */
  private goTo(state: unknown) {
    if (this.isGone) return
    const savedRoute = findRouteInState(state, this.commPrefix, this.widgetNumber)
    const { urlParamValues } = this
    const isSameQuery = urlParamValues === this.lastUrlParamValues
    this.lastUrlParamValues = urlParamValues
    if (!savedRoute && isSameQuery) return
    const nextRoute = savedRoute ?? this.routeFromUrl()
    if (!nextRoute || nextRoute === this.lastLocationHash) return
    this.returnTo(normalizeRoute(nextRoute))
    if (!savedRoute) this.onLinkFollowed?.()
  }
}

/**
 * The page's URL, as the widget with this number reads it. For the second store front,
 * "?product-id=1&product-id-2=7" becomes "?product-id=7".
 */
export function urlForWidget(number: number): string {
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
 * Finds a widget's route in the state of a history entry. The state has the routes of several widgets in one
 * text: "#/widget/1/search WineClub#/widget/1/club". Only the first store front's route has no name before it.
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

/** The widget's name before its route in the state of a history entry: "WineClub", "StoreFront-2". */
function routePrefix(name: WidgetName, number: number) {
  return name === 'StoreFront' && number === 1 ? '' : name + numberSuffix(number)
}
