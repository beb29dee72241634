import type { ComponentChild } from 'preact'
import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { color_scheme } from '../bridge/colors/color-scheme'
import type { InitializationParams } from '../bridge/initialization-params'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { call } from '../bridge/remote-function'
import { syncSDKParams } from '../bridge/sdk-params'
import type { ActionRequest, WidgetName } from '../bridge/widget-calls'
import { WidgetEndpoint } from '../bridge/widget-endpoint'
import { checkSessionOnRefusal } from '../client/check-session-on-refusal'
import { prepareForPopUps } from '../pieces/fit-to-visible-part'
import { inBackground } from '../tools/in-background'
import { reportReopening } from '../tools/reopenings'
import { Outlet } from '../view/outlet'
import type { Router } from '../view/router'
import { actionsService } from './actions-service'
import { type InitializationParamsService, initializationParams } from './initialization-params'

/**
 * Controls the screens of a widget, and exchanges calls with the widget's `BaseWidget` object on the
 * merchant's page. The screens are in a frame, or in an element of the merchant's page.
 *
 * Like most of our classes, it has plain fields, which report no changes. Views read the fields each time that they are
 * drawn: after each tap, each call between windows and each answer of the backend.
 */
export class BaseWidgetController<
  Name extends WidgetName = WidgetName,
> extends WidgetEndpoint<Name> {
  /** Whether this page has received its settings from the merchant's page. */
  baseWidgetInitialized = false
  /** The page's screens with their routes. */
  readonly router?: Router

  constructor(widgetName: Name) {
    super(widgetName, isOurOutermostWindow())
  }

  /**
   * Called once, when the page opens. Subclasses also register their own calls, and then call `notifyReady`.
   */
  start() {
    this.asAnyWidget.registerCall('setColorScheme', async colors => color_scheme.update(colors))
    this.asAnyWidget.registerCall('setInitializationParams', async params =>
      this.__setInitializationParams(params),
    )
    this.asAnyWidget.registerCall('performAction', request => this.performReceivedAction(request))
    this.asAnyWidget.registerCall('opened', async () => {
      reportReopening()
      this.panelOpened()
    })
    this.asAnyWidget.registerCall('closed', async () => this.panelClosed())
    this.router?.onRouteChange(replacedRoute => this.reportRoute(replacedRoute))
    this.watchSession()
    if (!isOurOutermostWindow()) prepareForPopUps()
    // The merchant's page may choose the store later. Until then, no screen opens that needs a store.
    this.router?.addGuard(({ params }) =>
      'merchant_id' in params && !params.merchant_id ? false : undefined,
    )
  }

  view(): ComponentChild {
    return <Outlet router={this.router} />
  }

  /**
   * Asks the merchant's page for colours and settings. Before that, a widget in a frame loads the site's API
   * key again, because the key may have changed since the frame was created.
   */
  notifyReady() {
    const ready = isOurOutermostWindow() ? Promise.resolve() : syncSDKParams()
    inBackground(ready.then(() => this.asAnyWidget.makeCall('innerReady')))
  }

  getWidgetParam<Param extends keyof InitializationParams<Name>>(name: Param) {
    return this.widgetParams.getParam(name)
  }

  hasWidgetParam(name: keyof InitializationParams<Name>): boolean {
    return this.widgetParams.hasParam(name)
  }

  performWidgetAction(action: string, params?: object) {
    widgetAnalytics.trackEvent('storefront', action)
    inBackground(actionsService().performAction(action, params, this.widgetName))
  }

  __setInitializationParams(params: InitializationParams) {
    initializationParams().setParams(params)
    // Needed even if the store has no colours of its own: the page is invisible until its colours are set.
    color_scheme.update(this.getWidgetParam('color_scheme'))
    this.baseWidgetInitialized = true
    this.initializationParamsSet()
  }

  private get widgetParams() {
    return initializationParams() as unknown as InitializationParamsService<Name>
  }

  /** Performs an action that the merchant's page or a custom element asks for. */
  protected performReceivedAction({ action, params, isFromElement }: ActionRequest): unknown {
    // If this page can't perform an action, `performAction` sends it to the merchant's page. An action that has come
    // from there would go back and forth, but that of a custom element in this frame must get there.
    return isFromElement && !isOurOutermostWindow()
      ? actionsService().performAction(action, params as object)
      : actionsService().performReceivedAction(action, params as object)
  }

  /** Called each time that this page has received its settings. Subclasses override it. */
  protected initializationParamsSet() {}

  /** Called when the panel with this page opens. Everything on the page loads again by itself. */
  protected panelOpened() {}

  protected panelClosed() {}

  /**
   * When the backend refuses a request, asks the frame with the shopper's account whether the shopper is still
   * signed in. The controller of that frame overrides this method, and asks the backend.
   */
  protected watchSession() {
    if (!isOurOutermostWindow()) checkSessionOnRefusal(() => call('Customer_checkSession'))
  }

  /** Sends the route to the merchant's page, which can keep the route in its own URL. */
  private reportRoute(replacedRoute?: string) {
    const { current } = this.router ?? {}
    if (!current || isOurOutermostWindow() || this.getWidgetParam('disable_location_hash_sync'))
      return
    const report = {
      locationObj: location,
      state: current.params,
      stateName: current.name,
      replacedHash: replacedRoute === undefined ? undefined : `#${replacedRoute}`,
    }
    // Only plain data can be sent to another window. JSON drops the functions among the parameters.
    inBackground(
      this.asAnyWidget.makeCall('widgetLocationChanged', JSON.parse(JSON.stringify(report))),
    )
  }
}
