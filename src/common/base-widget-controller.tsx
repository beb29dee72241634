import type { ComponentChild } from 'preact'
import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { color_scheme } from '../bridge/colors/color-scheme'
import type { InitializationParams } from '../bridge/initialization-params'
import { isOutermost } from '../bridge/page/main-window'
import { call } from '../bridge/remote-function'
import { syncSDKParams } from '../bridge/sdk-params'
import type { WidgetName } from '../bridge/widget-calls'
import { WidgetEnd } from '../bridge/widget-end'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import type { States } from '../view/states'
import { actions } from './actions'
import { type InitializationParamsService, initializationParams } from './initialization-params'

/**
 * A page that a merchant's page shows, in a frame or as a part of itself: what is on it, and what it
 * says to the widget around it, a `BaseWidget`.
 */
export class BaseWidgetController<Name extends WidgetName = WidgetName> extends WidgetEnd<Name> {
  /** Whether the merchant's page has sent its settings. */
  baseWidgetInitialized = false
  /** What the page shows at which route. */
  readonly states?: States

  constructor(widgetName: Name) {
    super(widgetName, isOutermost())
  }

  /** Opens the wire, once a page. A page registers its own calls after this, then `notifyReady`. */
  start() {
    this.anyWidget.registerCall('setColorScheme', async colors => color_scheme.update(colors))
    this.anyWidget.registerCall('setInitializationParams', async params =>
      this.__setInitializationParams(params),
    )
    this.states?.onRouteChange(replaced => this.reportRoute(replaced))
    this.watchSession()
    // The merchant's page may choose the store later. Until then there is nothing to show of it.
    this.states?.addGuard(({ params }) =>
      'merchant_id' in params && !params.merchant_id ? false : undefined,
    )
  }

  view(): ComponentChild {
    return <Outlet states={this.states} />
  }

  /**
   * Asks for the colours and settings. In a frame the site's identity is taken over once more: the
   * merchant's page may have said since who it is.
   */
  notifyReady() {
    const ready = isOutermost() ? Promise.resolve() : syncSDKParams()
    inBackground(ready.then(() => this.anyWidget.makeCall('innerReady')))
  }

  getWidgetParam<Param extends keyof InitializationParams<Name>>(name: Param) {
    return this.widgetParams.getParam(name)
  }

  hasWidgetParam(name: keyof InitializationParams<Name>): boolean {
    return this.widgetParams.hasParam(name)
  }

  performWidgetAction(action: string, params?: object) {
    widgetAnalytics.trackEvent('storefront', action, JSON.stringify(params))
    inBackground(actions().performAction(action, params, this.widgetName))
  }

  __setInitializationParams(params: InitializationParams) {
    initializationParams().setParams(params)
    // Also without any: then it is known that the store has none.
    color_scheme.update(this.getWidgetParam('color_scheme'))
    this.baseWidgetInitialized = true
    this.initializationParamsSet()
  }

  private get widgetParams() {
    return initializationParams() as unknown as InitializationParamsService<Name>
  }

  /** For what a page does with its settings as soon as they are there. */
  protected initializationParamsSet() {}

  /** The account's page knows who is signed in, and tells all others. */
  protected watchSession() {
    if (!isOutermost()) checkSessionOnRefusal(() => call('Customer_checkSession'))
  }

  /** The merchant's page around a frame keeps its route in an address of its own, if it wants to. */
  private reportRoute(replaced?: string) {
    const { current } = this.states ?? {}
    if (!current || isOutermost() || this.getWidgetParam('disable_location_hash_sync')) return
    const report = {
      locationObj: location,
      state: current.params,
      stateName: current.name,
      replacedHash: replaced === undefined ? undefined : `#${replaced}`,
    }
    // Parameters may hold functions and whole records: only what is plain data leaves the page.
    inBackground(
      this.anyWidget.makeCall('widgetLocationChanged', JSON.parse(JSON.stringify(report))),
    )
  }
}
