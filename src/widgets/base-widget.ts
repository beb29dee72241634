import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { type FrameElement, Iframe } from '../bridge/frame-element'
import type { InitializationParams } from '../bridge/initialization-params'
import { errorLog } from '../bridge/page/log'
import { addQueryStringParam, getQueryStringParam } from '../bridge/page/page-address'
import { replaceCopiesOf } from '../bridge/page/replace-copies-of'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { reloadUntilHeard } from '../bridge/reload-until-heard'
import { register } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-end'
import { inBackground } from '../tools/in-background'
import { AnsweredWidget } from './answered-widget'
import { floatingButtons } from './floating-buttons'
import { watchFrameLoading } from './load-failure-notice'
import { normalizeRoute, UntrustedRoutes } from './untrusted-routes'
import { WidgetRoute } from './widget-route'

interface BaseWidgetParams<Name extends WidgetName> {
  name: Name
  /** Where the widget goes: an element or its id. */
  element: string | Element
  iframe_id?: string
  /** The address of the widget's page, without a route. */
  widget_base_url?: string
  /** Its older name. */
  widget_url?: string
  /** The route at which that page starts. */
  widget_url_hash?: string
  initialization_params?: InitializationParams<Name>
  /** The ids of stores that its page may be about, beside that of its route. */
  site_stores?: readonly string[]
  /** Called once the widget's page has taken its settings. */
  on_ready?(widget: BaseWidget<Name>): void
  /** Draws in the merchant's page itself, without a frame. */
  inline_widget?: boolean
  /** The widget's own page runs there as well. */
  same_window?: boolean
  /** It only asks the visitor something: until its page comes, nothing is shown in its place. */
  is_question?: boolean
}

/**
 * What has no size of its own, like a frame, is as wide as its place with this, and makes a place wide that
 * is only as wide as what is in it: many sites centre their sections that way.
 */
export const WHOLE_WIDTH = 'width: 100vw; min-width: 100%; max-width: 100%'

const widgets: BaseWidget[] = []

/** A merchant's router may have built the page anew: who is gone has left the number to others. */
export function nextWidgetNumber(name: WidgetName): number {
  const rivals = widgets.filter(
    ({ commPrefix, iframe }) => commPrefix === name && iframe?.frame?.isConnected,
  )
  let number = 1
  while (rivals.some(widget => widget.number === number)) number++
  return number
}

/** What follows the names of a widget in the page's address: "product-id-2" is the second shop's. */
export function numberSuffix(number: number): string {
  return number > 1 ? `-${number}` : ''
}

export function findElement(place: string | Element): Element | null {
  return typeof place === 'string' ? document.getElementById(place) : place
}

/**
 * A feature of the store on a merchant's page. Its own page, which is shown in a frame here, has a
 * `BaseWidgetController` at the other end.
 */
export class BaseWidget<Name extends WidgetName = WidgetName> extends AnsweredWidget<Name> {
  readonly commPrefix: Name
  readonly element: Element | null
  readonly widget_base_url: string
  readonly widget_url_hash: string
  /** The route that the merchant's page has had in its address from the start. */
  readonly preloadLocationHashValue?: string
  readonly iframe?: FrameElement
  /** Tells widgets of one kind apart in the page's address: the first has the plain names there. */
  readonly number: number
  protected readonly route: WidgetRoute
  /** The merchant's page has moved the frame: the widget's page is new, and has forgotten everything. */
  onRestart?: () => void
  private readonly outsideRoutes = new UntrustedRoutes()
  private hasStarted = false
  /** Ends the wait for the frame's page, and takes away what was said of its absence. */
  private arrived?: () => void
  private isReady = false
  private tellStarted = () => {}
  /** Resolves once the widget's page has started, and has taken its settings. */
  private readonly started = new Promise<void>(resolve => {
    this.tellStarted = resolve
  })

  static getRegisteredWidgets(): readonly BaseWidget[] {
    return widgets
  }

  static getColorScheme(): ColorSchemeMap | undefined {
    return pellmoraWidget.pageColors
  }

  /** Shows all widgets and buttons of the page in these colours, also those that come later. */
  static setColorScheme(colors: ColorSchemeMap) {
    pellmoraWidget.pageColors = colors
    for (const button of floatingButtons) button.setColorScheme(colors)
    for (const widget of widgets) inBackground(widget.setColorScheme(colors))
    pellmoraWidget.colorElements?.(colors)
  }

  constructor(params: BaseWidgetParams<Name>) {
    const { name, element, initialization_params } = params
    super(name, params.same_window)
    // The first mistake of whoever writes such a page: nothing would show, and nothing tell why.
    if (!pellmoraWidget.initParams)
      errorLog(
        `The widget ${name} was made too early to work. Make it once the window event PM_pellmoraWidgetReady has come.`,
      )
    this.commPrefix = name
    this.number = nextWidgetNumber(name)
    this.element = findElement(element)
    // The widget host leads to the address with a "/": without it, each new route would load the
    // page again.
    this.widget_base_url = (params.widget_base_url ?? params.widget_url ?? '').replace(/\/?$/, '/')
    const ownRoute = normalizeRoute(params.widget_url_hash || '#/widget')
    this.outsideRoutes.noteSent(ownRoute)
    for (const store of params.site_stores ?? []) this.outsideRoutes.noteSeen(`#/widget/${store}`)
    this.preloadLocationHashValue = this.outsideRoutes.onlyWithStore(this._getLocationHashValue())
    this.widget_url_hash = this.preloadLocationHashValue ?? ownRoute
    this.route = new WidgetRoute(this.widget_url_hash, route =>
      this.updateUrl(this.widget_base_url + route),
    )

    if (!params.inline_widget) this.iframe = this.placeFrame(params.iframe_id ?? '')
    if (this.iframe) {
      const expect = params.is_question ? reloadUntilHeard : watchFrameLoading
      this.arrived = expect(this.iframe.frame!)
    }
    this.anyWidget.registerCall('innerReady', () => this.greet(params))
    this.anyWidget.registerCall('performAction', ({ action, params }) =>
      this._performAction(action, params),
    )
    if (!initialization_params?.disable_location_hash_sync) this.registerLocationChangeCallbacks()
    if (!widgets.length)
      register('baseWidget_setColorScheme', colors => BaseWidget.setColorScheme(colors))
    widgets.push(this.anyWidget as BaseWidget)
  }

  setColorScheme(colors: ColorSchemeMap): Promise<void> {
    return this.anyWidget.makeCall('setColorScheme', colors)
  }

  /** The route that the widget's page shows, or is on its way to. */
  get lastLocationHash(): string {
    return this.route.current
  }

  /** Shows another address in the frame, a moment later. */
  updateUrl(url: string) {
    this.iframe?.updateUrl(url)
  }

  updateLocationHash(route: string) {
    this.outsideRoutes.noteSent(route)
    this.route.send(route)
  }

  /** For what a shopper has tapped on: while the widget's page is still on its way, it waits for that. */
  protected askingOnceStarted<Message extends Operation<Name>>(message: Message) {
    const ask = this.asking(message)
    return async (...given: Parameters<typeof ask>) => {
      await this.started
      return ask(...given)
    }
  }

  /** Keeps the widget's route in the page's address, where links and the back button find it. */
  protected registerLocationChangeCallbacks() {
    this.registerWidgetLocationChangedCallback()
    this.registerUrlChangeCallback()
  }

  protected registerWidgetLocationChangedCallback() {
    // No step of the shopper's: going back would lead her to the same place.
    this._setLocationHashValue(this.widget_url_hash, true)
    this.anyWidget.registerCall('widgetLocationChanged', place => {
      // After going back the address has the route already; another entry would be a trap.
      const news = this.route.updateFromPage(place)
      if (!news) return
      const route = this.lastLocationHash
      this.outsideRoutes.noteSeen(route)
      if (route !== this._getLocationHashValue()) this._setLocationHashValue(route, news.replaces)
    })
  }

  protected registerUrlChangeCallback() {
    window.addEventListener('hashchange', () => {
      const route = this._getLocationHashValue()
      if (route && route !== this.lastLocationHash) this.route.showFromHistory(route)
    })
  }

  protected _getLocationHashKey() {
    return `${this.commPrefix}LocationHash${numberSuffix(this.number)}`
  }

  protected _getLocationHashValue(): string | undefined {
    return this.outsideRoutes.read(getQueryStringParam(this._getLocationHashKey()))
  }

  protected _setLocationHashValue(route: string, replaces?: boolean) {
    addQueryStringParam(this._getLocationHashKey(), encodeURIComponent(route), replaces)
  }

  /** With another widget of its kind in the page, each speaks to its own frame. */
  protected override get otherEnd() {
    return this.iframe?.frame ?? super.otherEnd
  }

  private placeFrame(id: string) {
    if (!this.element) throw new Error(`There is no element for the widget ${this.widgetName}`)
    const frame = Iframe(id)
    frame.inject(this.element, this.widget_base_url + this.widget_url_hash, true)
    replaceCopiesOf(frame.container!)
    frame.frame!.style.cssText = `height: 100%; ${WHOLE_WIDTH}`
    frame.frame!.title = this.widgetName.replace(/([a-z])([A-Z])/g, '$1 $2')
    this.element.setAttribute('aria-busy', 'true')
    return frame
  }

  /**
   * The widget's page has started. It starts again when the merchant's page moves the frame, and
   * knows nothing then; for the merchant's page the first time counts.
   */
  private greet({ initialization_params, on_ready }: BaseWidgetParams<Name>) {
    const tellReady = () => {
      if (this.isReady) return this.onRestart?.()
      this.isReady = true
      this.tellStarted()
      on_ready?.(this)
    }
    const { pageColors } = pellmoraWidget
    if (pageColors) inBackground(this.setColorScheme(pageColors))
    if (initialization_params) {
      const settings = JSON.parse(JSON.stringify(initialization_params))
      this.anyWidget
        .makeCall('setInitializationParams', settings)
        .then(tellReady, reason =>
          errorLog(`${this.widgetName} did not take its settings:`, reason),
        )
    } else tellReady()
    if (this.hasStarted) return this.route.resend()
    this.hasStarted = true
    this.arrived?.()
    this.element?.removeAttribute('aria-busy')
    window.dispatchEvent(new Event(`PM_${this.commPrefix}Ready`))
  }
}
