import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { type FrameElement, Iframe } from '../bridge/frame-element'
import type { InitializationParams } from '../bridge/initialization-params'
import { insistOn } from '../bridge/insist-on'
import { errorLog } from '../bridge/page/log'
import { outlastCopies } from '../bridge/page/outlast-copies'
import { addQueryStringParam, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { WidgetLocationData, WidgetName } from '../bridge/widget-calls'
import { type Argument, type Operation, WidgetEnd } from '../bridge/widget-end'
import { unheard } from '../tools/unheard'
import { awaitPage } from './absent-page'
import { floatingButtons } from './floating-buttons'
import { asBrowsersWrite, OutsideRoutes } from './outside-routes'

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

type ActionCallback = (action: string, params?: unknown) => void
/**
 * What it answers goes to the widget's page, a promise's result once it is there. As a method it may
 * ask for a narrower argument, where the same call has another one on its way into that page.
 */
type Callback<Name extends WidgetName, Message extends Operation<Name>> = {
  answer(argument: Argument<Name, Message>): unknown
}['answer']

/**
 * What has no size of its own, like a frame, is as wide as its place with this, and makes a place wide that
 * is only as wide as what is in it: many sites centre their sections that way.
 */
export const WHOLE_WIDTH = 'width: 100vw; min-width: 100%; max-width: 100%'

const widgets: BaseWidget[] = []

/** A merchant's router may have built the page anew: who is gone has left the number to others. */
export function freeNumber(name: WidgetName): number {
  const rivals = widgets.filter(
    ({ commPrefix, iframe }) => commPrefix === name && iframe?.frame?.isConnected,
  )
  let number = 1
  while (rivals.some(widget => widget.number === number)) number++
  return number
}

/** What follows the names of a widget in the page's address: "product-id-2" is the second shop's. */
export function markOf(number: number): string {
  return number > 1 ? `-${number}` : ''
}

export function elementAt(place: string | Element): Element | null {
  return typeof place === 'string' ? document.getElementById(place) : place
}

/**
 * A feature of the store on a merchant's page. Its own page, which is shown in a frame here, has a
 * `BaseWidgetController` at the other end.
 */
export class BaseWidget<Name extends WidgetName = WidgetName> extends WidgetEnd<Name> {
  readonly commPrefix: Name
  readonly element: Element | null
  readonly widget_base_url: string
  readonly widget_url_hash: string
  /** The route that the merchant's page has had in its address from the start. */
  readonly preloadLocationHashValue?: string
  readonly iframe?: FrameElement
  /** Tells widgets of one kind apart in the page's address: the first has the plain names there. */
  readonly number: number
  /** The route that the widget's page shows, or is on its way to. */
  protected lastLocationHash?: string
  /** Where the browser's history had that page go, as long as it has not shown it. */
  private ahead: string[] = []
  /** Where the merchant's page had it go, until it says that it is elsewhere. */
  private sentTo?: string
  protected performActionCallback?: ActionCallback
  /** The merchant's page has moved the frame: the widget's page is new, and has forgotten everything. */
  onRestart?: () => void
  private readonly outsideRoutes = new OutsideRoutes()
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
    for (const widget of widgets) unheard(widget.setColorScheme(colors))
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
    this.number = freeNumber(name)
    this.element = elementAt(element)
    // The widget host leads to the address with a "/": without it, each new route would load the
    // page again.
    this.widget_base_url = (params.widget_base_url ?? params.widget_url ?? '').replace(/\/?$/, '/')
    const ownRoute = asBrowsersWrite(params.widget_url_hash || '#/widget')
    this.outsideRoutes.sent(ownRoute)
    for (const store of params.site_stores ?? []) this.outsideRoutes.seen(`#/widget/${store}`)
    this.preloadLocationHashValue = this.outsideRoutes.withStore(this._getLocationHashValue())
    this.widget_url_hash = this.preloadLocationHashValue ?? ownRoute

    if (!params.inline_widget) this.iframe = this.placeFrame(params.iframe_id ?? '')
    if (this.iframe) {
      const expect = params.is_question ? insistOn : awaitPage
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

  /** Answers what the widget's page says. Of several callbacks the last one counts. */
  on<Message extends Operation<Name>>(message: Message, callback: Callback<Name, Message>) {
    this.registerWithCallback(message)
    this.callbacks[`${message}Callback`] = callback
  }

  /**
   * What the merchant's page may answer. Its own code does that with a setter for each message:
   * `closeUs` with `onCloseUs`, which may be called or written to.
   */
  registerMessages(messages: readonly Operation<Name>[]) {
    for (const message of messages) {
      this.registerWithCallback(message)
      const setter = `on${message.charAt(0).toUpperCase()}${message.slice(1)}`
      // A class may have a setter of its own that does more.
      if (setter in this) continue
      const set = (callback: Callback<Name, typeof message>) => this.on(message, callback)
      Object.defineProperty(this, setter, { get: () => set, set })
    }
  }

  onPerformAction(callback: ActionCallback) {
    this.performActionCallback = callback
  }

  /** Shows another address in the frame, a moment later. */
  updateUrl(url: string) {
    this.iframe?.updateUrl(url)
  }

  updateLocationHash(route: string) {
    this.outsideRoutes.sent(route)
    this.sentTo = route
    this.ahead = []
    this.updateUrl(this.widget_base_url + route)
  }

  /** For what a shopper has tapped on: while the widget's page is still on its way, it waits for that. */
  protected askingOnceStarted<Message extends Operation<Name>>(message: Message) {
    const ask = this.asking(message)
    return async (...given: Parameters<typeof ask>) => {
      await this.started
      return ask(...given)
    }
  }

  /** An action that the widget's page leaves to the merchant's. */
  protected _performAction(action: string, params?: unknown) {
    if (this.performActionCallback) this.performActionCallback(action, params)
    else console.debug('Received action', action, params)
  }

  /** Keeps the widget's route in the page's address, where links and the back button find it. */
  protected registerLocationChangeCallbacks() {
    this.registerWidgetLocationChangedCallback()
    this.registerUrlChangeCallback()
  }

  protected registerWidgetLocationChangedCallback() {
    this.lastLocationHash = this.widget_url_hash
    // No step of the shopper's: going back would lead her to the same place.
    this._setLocationHashValue(this.widget_url_hash, true)
    this.anyWidget.registerCall('widgetLocationChanged', place => {
      // After going back the address has the route already; another entry would be a trap.
      if (this.isKept(place)) return
      const { locationObj, replacedHash } = place
      const route = locationObj.hash
      const replaces = replacedHash === this.lastLocationHash
      this.lastLocationHash = route
      this.outsideRoutes.seen(route)
      if (route !== this._getLocationHashValue()) this._setLocationHashValue(route, replaces)
    })
  }

  protected registerUrlChangeCallback() {
    window.addEventListener('hashchange', () => {
      const route = this._getLocationHashValue()
      if (route && route !== this.lastLocationHash) this.showAgain(route)
    })
  }

  /** Follows the browser's history, without a step of its own. */
  protected showAgain(route: string) {
    this.lastLocationHash = route
    this.ahead.push(route)
    this.updateUrl(this.widget_base_url + route)
  }

  /**
   * Whether the browser's history has the place already. Of two steps back at once, a slow phone
   * shows the first one's place when the address is further. Her own new steps replace nothing.
   */
  protected isKept({ locationObj: { hash }, replacedHash }: WidgetLocationData): boolean {
    const place = replacedHash === undefined ? -1 : this.ahead.indexOf(hash)
    this.ahead.splice(0, place + 1)
    const isAtStart = hash === this.widget_url_hash
    if (!isAtStart) this.sentTo = undefined
    if (place >= 0 || hash === this.lastLocationHash) return true
    // Moved in the page, a frame starts anew at its first address. The shopper goes on where she was.
    const hasRestarted = isAtStart && replacedHash === hash && !this.sentTo
    if (hasRestarted) this.showAgain(this.lastLocationHash!)
    return hasRestarted
  }

  protected _getLocationHashKey() {
    return `${this.commPrefix}LocationHash${markOf(this.number)}`
  }

  protected _getLocationHashValue(): string | undefined {
    return this.outsideRoutes.read(getQueryStringParam(this._getLocationHashKey()))
  }

  protected _setLocationHashValue(route: string, replaces?: boolean) {
    addQueryStringParam(this._getLocationHashKey(), encodeURIComponent(route), replaces)
  }

  /** Without a callback it answers nothing, for the widget's page may wait for it. */
  protected registerWithCallback(message: Operation<Name>) {
    const field = `${message}Callback` as const
    if (field in this) return
    this.callbacks[field] = undefined
    const answer = (argument: unknown) => this.answer(message, argument)
    this.registerCall(message, answer as never)
  }

  /** What the merchant's page says to a message. */
  protected answer(message: Operation<Name>, argument?: unknown) {
    return this.callbacks[`${message}Callback`]?.(argument as never)
  }

  /** Pages that were made before also read and write them: `closeUsCallback`. */
  private get callbacks() {
    return this as unknown as Record<
      `${string}Callback`,
      ((argument: never) => unknown) | undefined
    >
  }

  /** With another widget of its kind in the page, each speaks to its own frame. */
  protected override get otherEnd() {
    return this.iframe?.frame ?? super.otherEnd
  }

  private placeFrame(id: string) {
    if (!this.element) throw new Error(`There is no element for the widget ${this.widgetName}`)
    const frame = Iframe(id)
    frame.inject(this.element, this.widget_base_url + this.widget_url_hash, true)
    outlastCopies(frame.container!)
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
    if (pageColors) unheard(this.setColorScheme(pageColors))
    if (initialization_params) {
      const settings = JSON.parse(JSON.stringify(initialization_params))
      this.anyWidget
        .makeCall('setInitializationParams', settings)
        .then(tellReady, reason =>
          errorLog(`${this.widgetName} did not take its settings:`, reason),
        )
    } else tellReady()
    if (this.hasStarted) {
      if (this.sentTo) this.updateUrl(this.widget_base_url + this.sentTo)
      return
    }
    this.hasStarted = true
    this.arrived?.()
    this.element?.removeAttribute('aria-busy')
    window.dispatchEvent(new Event(`PM_${this.commPrefix}Ready`))
  }
}
