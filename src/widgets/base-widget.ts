import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { type FrameHandle, Iframe } from '../bridge/frame-handle'
import type { InitializationParams } from '../bridge/initialization-params'
import { errorLog } from '../bridge/page/log'
import type { STEP_EVENTS } from '../bridge/page/on-step'
import { addQueryStringParam, getQueryStringParam } from '../bridge/page/page-address'
import { restoreWhenReplaced } from '../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { reloadUntilStarted } from '../bridge/reload-until-started'
import { register } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-endpoint'
import { inBackground } from '../tools/in-background'
import { takeEarlyFrame } from './early-frame'
import { floatingButtons } from './floating-buttons'
import { watchFrameLoading } from './load-failure-notice'
import { normalizeRoute, RouteReader } from './route-reader'
import { RouteTracker } from './route-tracker'
import { WidgetWithCallbacks } from './widget-with-callbacks'

interface BaseWidgetParams<Name extends WidgetName> {
  name: Name
  /** Where the widget goes: an element or its id. */
  element: string | Element
  iframe_id?: string
  /** The URL of our page in the widget's frame, without a route. */
  widget_base_url?: string
  /** Merchants' older code uses this name for `widget_base_url`. */
  widget_url?: string
  /** The route at which the widget's page starts: "#/widget/12/events". */
  widget_url_hash?: string
  initialization_params?: InitializationParams<Name>
  /** The ids of the site's stores. A link to the merchant's page can open the widget for each of them. */
  site_stores?: readonly string[]
  /** Called once the widget's page has received its settings. */
  on_ready?(widget: BaseWidget<Name>): void
  /** Whether the widget is drawn in the merchant's page itself, and gets no frame. */
  inline_widget?: boolean
  /**
   * If the widget's page doesn't load, no error message shows. This is for widgets that only ask the visitor a
   * question.
   */
  hides_load_failure?: boolean
}

/**
 * Makes a frame as wide as the part of the site around it. `width: 100%` alone isn't enough where that part is
 * only as wide as its content.
 */
export const WHOLE_WIDTH = 'width: 100vw; min-width: 100%; max-width: 100%'

const widgets: BaseWidget[] = []

/** The listeners that widgets have added to the merchant's page, by the event's type and the widget's parameter. */
const historyListeners = new Map<string, (event: never) => void>()

/**
 * The lowest number that no other widget of this kind has. Inline widgets don't count, and neither do widgets
 * that a merchant's router has removed from the page.
 */
export function nextWidgetNumber(name: WidgetName): number {
  const others = widgets.filter(
    ({ commPrefix, iframe }) => commPrefix === name && iframe?.frame?.isConnected,
  )
  let number = 1
  while (others.some(widget => widget.widgetNumber === number)) number++
  return number
}

/** Tells the URL parameters of several widgets apart: the second store front has "product-id-2". */
export function numberSuffix(number: number): string {
  return number > 1 ? `-${number}` : ''
}

export function findElement(elementOrId: string | Element): Element | null {
  return typeof elementOrId === 'string' ? document.getElementById(elementOrId) : elementOrId
}

/**
 * A feature of the shop on a merchant's page, like the cart. It shows a page of ours in a frame, and exchanges
 * calls with that page's `BaseWidgetController`.
 */
export class BaseWidget<Name extends WidgetName = WidgetName> extends WidgetWithCallbacks<Name> {
  /** The widget's name, like "Cart". The names of its calls begin with it. */
  readonly commPrefix: Name
  readonly element: Element | null
  readonly widget_base_url: string
  /** The route at which the widget's page starts. */
  readonly widget_url_hash: string
  /** The widget's route in the URL of the merchant's page, if the page was opened with a route. */
  readonly preloadLocationHashValue?: string
  /** The object that creates and loads the widget's frame. The frame itself is `iframe.frame`. */
  readonly iframe?: FrameHandle
  /** Tells widgets of the same kind on one page apart. The first has the number 1. */
  readonly widgetNumber: number
  protected readonly route: RouteTracker
  /**
   * Called when the widget's page has loaded again, for example because the merchant's page has moved the
   * frame. The new page knows nothing of earlier calls.
   */
  onRestart?: () => void
  private readonly routeReader = new RouteReader()
  /** Whether the widget's page has started. */
  private hasStarted = false
  /** Stops waiting for the frame's page, and removes the message that this page didn't load. */
  private stopLoadWatch?: () => void
  /** Whether the widget's page has started and received its settings. */
  private isReady = false
  private resolveReady = () => {}
  private readonly whenReady = new Promise<void>(resolve => {
    this.resolveReady = resolve
  })

  static getRegisteredWidgets(): readonly BaseWidget[] {
    return widgets
  }

  static getColorScheme(): ColorSchemeMap | undefined {
    return pellmoraWidget.pageColors
  }

  /** Sets the colours of all widgets and buttons on the page, also of later ones. */
  static setColorScheme(colors: ColorSchemeMap) {
    pellmoraWidget.pageColors = colors
    for (const button of floatingButtons) button.setColorScheme(colors)
    for (const widget of widgets) inBackground(widget.setColorScheme(colors))
    pellmoraWidget.colorElements?.(colors)
  }

  constructor(params: BaseWidgetParams<Name>) {
    const { name, element, initialization_params } = params
    super(name, params.inline_widget)
    // Merchants' developers often create widgets too early. Without this message, nothing explains the empty
    // page.
    if (!pellmoraWidget.initParams)
      errorLog(
        `The widget ${name} was made too early to work. Make it once the window event PM_pellmoraWidgetReady has come.`,
      )
    this.commPrefix = name
    this.widgetNumber = nextWidgetNumber(name)
    this.element = findElement(element)
    // Without a final "/", the server redirects to another URL. Each change of the route would then load the
    // whole page again.
    this.widget_base_url = (params.widget_base_url ?? params.widget_url ?? '').replace(/\/?$/, '/')
    const ownRoute = normalizeRoute(params.widget_url_hash || '#/widget')
    this.routeReader.allowOnlyStoreOf(ownRoute)
    for (const store of params.site_stores ?? []) this.routeReader.allowStoreOf(`#/widget/${store}`)
    const linkedRoute = this._getLocationHashValue()
    if (linkedRoute && !this.routeReader.isCutOff(linkedRoute))
      this.preloadLocationHashValue = linkedRoute
    this.widget_url_hash = this.preloadLocationHashValue ?? ownRoute
    this.route = new RouteTracker(this.widget_url_hash, route =>
      this.updateUrl(this.widget_base_url + route),
    )

    if (!params.inline_widget) this.iframe = this.placeFrame(params.iframe_id ?? '')
    if (this.iframe) {
      const watch = params.hides_load_failure ? reloadUntilStarted : watchFrameLoading
      this.stopLoadWatch = watch(this.iframe.frame!)
    }
    this.asAnyWidget.registerCall('innerReady', () => this.setUpPage(params))
    this.asAnyWidget.registerCall('performAction', ({ action, params }) =>
      this._performAction(action, params),
    )
    if (!initialization_params?.disable_location_hash_sync) {
      this.registerLocationChangeCallbacks()
      pellmoraWidget.pageHistory?.restoreScrollPosition?.(this.iframe!.frame!)
    }
    if (!widgets.length)
      register('baseWidget_setColorScheme', colors => BaseWidget.setColorScheme(colors))
    widgets.push(this as unknown as BaseWidget)
  }

  setColorScheme(colors: ColorSchemeMap): Promise<void> {
    return this.asAnyWidget.makeCall('setColorScheme', colors)
  }

  /** Has to be called when the panel around this widget opens. The widget's page then loads its content again. */
  opened(): Promise<void> {
    return inBackground(this.asAnyWidget.makeCall('opened'))
  }

  /** Has to be called when the panel around this widget closes. */
  closed(): Promise<void> {
    return inBackground(this.asAnyWidget.makeCall('closed'))
  }

  /** The route that the widget's page shows, or will show after a step back or forward. */
  get lastLocationHash(): string {
    return this.route.current
  }

  /** Loads another URL in the widget's frame. */
  updateUrl(url: string) {
    this.iframe?.updateUrl(url)
  }

  /** Leads the widget's page to another route, like "#/widget/12/events". */
  updateLocationHash(route: string) {
    this.routeReader.allowOnlyStoreOf(route)
    this.route.goTo(route)
  }

  /**
   * Creates a method that sends this message to the widget's page. While that page is still loading, the
   * message waits, so that no early tap of the shopper is lost.
   */
  protected methodWhenReady<Message extends Operation<Name>>(message: Message) {
    const callPage = this.methodFor(message)
    return async (...args: Parameters<typeof callPage>) => {
      await this.whenReady
      return callPage(...args)
    }
  }

  /** Keeps the widget's route in the URL of the merchant's page, for links and the back button. */
  protected registerLocationChangeCallbacks() {
    this.registerWidgetLocationChangedCallback()
    this.registerUrlChangeCallback()
  }

  /** Writes the widget's route into the URL of the merchant's page when the widget shows another screen. */
  protected registerWidgetLocationChangedCallback() {
    // Replaces the history entry: the shopper has gone nowhere yet, and a step back must leave the page.
    this._setLocationHashValue(this.widget_url_hash, true)
    this.asAnyWidget.registerCall('widgetLocationChanged', report => {
      const historyChange = this.route.handleRouteReport(report)
      // After a step back, the URL already has this route. A new history entry would remove the entries to
      // which the shopper can go forward.
      if (!historyChange) return
      const route = this.lastLocationHash
      this.routeReader.allowStoreOf(route)
      if (route === this._getLocationHashValue()) return
      if (!historyChange.replaces)
        pellmoraWidget.pageHistory?.saveScrollPosition?.(this.iframe!.frame!)
      this._setLocationHashValue(route, historyChange.replaces)
    })
  }

  /** Shows another screen in the widget when its route in the URL of the merchant's page has changed. */
  protected registerUrlChangeCallback() {
    this.listen('hashchange', () => {
      const route = this._getLocationHashValue()
      if (route && route !== this.lastLocationHash) this.returnTo(route)
    })
  }

  /**
   * Listens to steps in the history of the merchant's page. Removes the listener of a widget whose number this one
   * has: a single-page app has removed that widget together with its page.
   */
  protected listen<Type extends 'hashchange' | (typeof STEP_EVENTS)[number]>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ) {
    const key = type + this._getLocationHashKey()
    removeEventListener(type, historyListeners.get(key) as typeof listener)
    historyListeners.set(key, listener)
    addEventListener(type, listener)
  }

  /** Shows the screen of a history entry to which the shopper has gone back or forward, scrolled as before. */
  protected returnTo(route: string) {
    this.route.showFromHistory(route)
    pellmoraWidget.pageHistory?.restoreScrollPosition?.(this.iframe!.frame!)
  }

  /** The name of the route's parameter in the page's hash: "EventsLocationHash". */
  protected _getLocationHashKey() {
    return `${this.commPrefix}LocationHash${numberSuffix(this.widgetNumber)}`
  }

  protected _getLocationHashValue(): string | undefined {
    return this.routeReader.read(getQueryStringParam(this._getLocationHashKey()))
  }

  /** Writes the widget's route into the page's hash. */
  protected _setLocationHashValue(route: string, replaces?: boolean) {
    addQueryStringParam(this._getLocationHashKey(), encodeURIComponent(route), replaces)
  }

  /**
   * The window that exchanges calls with this widget: its own frame, even if the page has several widgets of
   * this kind.
   */
  protected override get callTarget() {
    return this.iframe?.frame ?? super.callTarget
  }

  private placeFrame(id: string) {
    if (!this.element) throw new Error(`There is no element for the widget ${this.widgetName}`)
    const earlyFrame = takeEarlyFrame(this.element, this.widget_url_hash)
    const frame = earlyFrame ?? Iframe(id)
    if (!earlyFrame) frame.inject(this.element, this.widget_base_url + this.widget_url_hash, true)
    restoreWhenReplaced(frame.container!)
    frame.frame!.style.cssText = `height: 100%; ${WHOLE_WIDTH}`
    frame.frame!.title = this.widgetName.replace(/([a-z])([A-Z])/g, '$1 $2')
    this.element.setAttribute('aria-busy', 'true')
    return frame
  }

  /**
   * Sends the widget's page its colours and settings. That page starts again whenever the merchant's page
   * moves the frame, but `on_ready` is called only once.
   */
  private setUpPage({ initialization_params, on_ready }: BaseWidgetParams<Name>) {
    const tellReady = () => {
      if (this.isReady) return this.onRestart?.()
      this.isReady = true
      this.resolveReady()
      on_ready?.(this)
    }
    const { pageColors } = pellmoraWidget
    if (pageColors) inBackground(this.setColorScheme(pageColors))
    if (initialization_params) {
      const settings = JSON.parse(JSON.stringify(initialization_params))
      this.asAnyWidget
        .makeCall('setInitializationParams', settings)
        .then(tellReady, reason =>
          errorLog(`${this.widgetName} did not take its settings:`, reason),
        )
    } else tellReady()
    if (this.hasStarted) return this.route.repeatMerchantRoute()
    this.hasStarted = true
    this.stopLoadWatch?.()
    this.element?.removeAttribute('aria-busy')
    window.dispatchEvent(new Event(`PM_${this.commPrefix}Ready`))
  }
}
