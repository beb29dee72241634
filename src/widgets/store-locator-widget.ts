import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { SearchParams } from '../client/records/search'
import { BaseWidget } from './base-widget'
import { escapeForRoute } from './escape-for-route'

/** Which products the stores must have: those of a producer, or those of a search. */
interface StoreLocatorQuery {
  /** The producer's id. */
  entity_id?: string
  /** The search. */
  products_params?: SearchParams
}

interface StoreLocatorParams extends InitializationParams<'StoreLocator'> {
  query_params?: StoreLocatorQuery
  /** The ids of the stores to show, if `offer_type` names no other way to find them. */
  merchant_ids?: string[]
}

/** A map of the stores that have certain products. */
export class StoreLocatorWidget extends BaseWidget<'StoreLocator'> {
  queryParams?: StoreLocatorQuery
  displayMode?: 'inline' | 'modal'

  constructor(
    element: string | Element,
    { query_params, ...settings }: StoreLocatorParams = {},
    onReady?: (widget: StoreLocatorWidget) => void,
  ) {
    const { merchant_ids = [] } = settings
    super({
      name: 'StoreLocator',
      element,
      iframe_id: 'pellmora-store-locator-iframe',
      widget_base_url: buildURL('store_locator'),
      widget_url_hash: query_params && `${routeOf(query_params)}&merchant_ids=${merchant_ids}`,
      initialization_params: settings,
      on_ready: onReady as (widget: BaseWidget<'StoreLocator'>) => void,
    })
    this.registerMessages(['closeUs'])
  }

  /**
   * Merchants' pages may still set this callback and the next one, but neither is called: the cart's widget
   * sends these messages.
   */
  onGoToCheckout() {}
  onSetMerchant() {}

  /** Shows the stores that have the products of another query. */
  setQueryParams(query: StoreLocatorQuery) {
    this.queryParams = query
    this.updateLocationHash(routeOf(query))
  }

  /** In `inline` mode the map has no header, and a finger on it scrolls the page. */
  setDisplayMode(mode: 'inline' | 'modal') {
    this.displayMode = mode
    return this.makeCall('setDisplayMode', mode)
  }
}

const routeOf = (query: StoreLocatorQuery) =>
  `#/widget/map?query_params=${escapeForRoute(JSON.stringify(query))}`
