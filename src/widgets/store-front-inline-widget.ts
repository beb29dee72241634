import type { ActionsOf } from '../bridge/action-table'
import { errorLog } from '../bridge/page/log'
import { onStep } from '../bridge/page/on-step'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { fetchResources } from '../bridge/resource-storage'
import '../tools/late-scripts'
import { BaseWidget } from './base-widget'
import { createFailureNotice } from './load-failure-notice'
import { RouteReader } from './route-reader'
import type { StoreFrontParams } from './store-front-widget'

/** The store front's own code performs all other actions. */
const MERCHANTS_PAGE_ACTIONS: Record<keyof ActionsOf<'merchantsPage'>, true> = {
  goToState: true,
  changeMerchant: true,
}

/** The widget that shows the store front. If a page creates several, only the last one does. */
let lastWidget: StoreFrontInlineWidget | undefined

/** A store's catalogue as a part of the merchant's page, without a frame. */
export class StoreFrontInlineWidget extends BaseWidget<'StoreFront'> {
  readonly openProduct = this.methodWhenReady('openProduct')
  /** Shows the products with a property that the shopper has tapped, like a country. */
  readonly propertyClick = this.methodWhenReady('propertyClick')
  readonly performAction = this.methodWhenReady('performAction')
  /** Shows the store's message for its shoppers, if there is a new one. */
  readonly checkNotifications = this.methodFor('checkNotifications')
  /** Has no effect: the store front notices sign-ins itself. Deployers and merchants' code still call it. */
  readonly customerChanged = this.methodFor('customerChanged')
  merchant_id?: string

  constructor(
    element: string | Element,
    { merchant_id, ...settings }: StoreFrontParams = {},
    onReady?: (widget: StoreFrontInlineWidget) => void,
  ) {
    super({
      name: 'StoreFront',
      element,
      widget_url_hash: merchant_id && `#/widget/${merchant_id}/containers`,
      initialization_params: { ...settings, disable_location_hash_sync: true },
      on_ready: onReady,
      inline_widget: true,
    })
    this.merchant_id = merchant_id
    if (merchant_id) {
      pellmoraWidget.__currentMerchantId = merchant_id
      correctStoreInHash()
      // Added before the store front's own listener, which then reads the corrected route.
      onStep(correctStoreInHash)
    }
    this.registerMessages(['openEvent', 'innerHeightChanged', 'checkAvailabilityInOtherLocations'])
    // Custom elements send their actions to the widget that `__currentWidgetName` names. After a click in the
    // store front, that must be the store front.
    const receiveElementActions = () => {
      pellmoraWidget.__currentWidgetName = this.widgetName
    }
    this.element?.addEventListener('click', receiveElementActions, true)
    if (lastWidget?.element?.isConnected && lastWidget.element !== this.element)
      errorLog('A page has one store front without a frame. StoreFrontWidget places more of them.')
    lastWidget = this
    void this.load()
  }

  /**
   * This object and the store front's own code run in the same window, and both receive every action. So this
   * object ignores the actions that the store front's code performs.
   */
  protected override _performAction(action: string, params?: unknown) {
    if (Object.hasOwn(MERCHANTS_PAGE_ACTIONS, action)) super._performAction(action, params)
  }

  /** Loads the store front's mark-up, together with the code that shows it: few sites have this widget. */
  private async load() {
    const loadCode = () => import('./inline/show-inline-shop')
    const [[markup], code] = await Promise.all([
      fetchResources(['store_front_inline/']),
      loadCode().catch(loadCode).catch(errorLog),
    ])
    const { element } = this
    if (!element) return errorLog('There is no element for the store front.')
    if (!markup || !code)
      return element.replaceChildren(createFailureNotice(() => void this.load()))
    await code.showInlineShop(element, markup, () => lastWidget !== this)
  }
}

/** Puts the page's own store into the route in the page's hash, because a link may name another store. */
function correctStoreInHash() {
  const routes = new RouteReader()
  routes.allowOnlyStoreOf(`#/widget/${pellmoraWidget.__currentMerchantId}`)
  const route = routes.correctStore(location.hash)
  if (route !== location.hash) history.replaceState(history.state, '', route)
}
