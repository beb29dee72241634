import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { SearchParams } from '../client/records/search'
import { BaseWidget } from './base-widget'
import { escapeForRoute } from './escape-for-route'

interface StoreLocatorQuery {
  /** The id of a producer, whose products the stores must have. */
  entity_id?: string
  /** A search for products. The stores must have products that it finds. */
  products_params?: SearchParams
}

interface StoreLocatorParams extends InitializationParams<'StoreLocator'> {
  query_params?: StoreLocatorQuery
  /**
   * The ids of the stores to show. They are ignored without `query_params`, and if the setting `offer_type` is
   * "products" or "supply_chain": then the map searches for stores by `query_params`.
   */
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

  /** Never calls the callback that merchants' code may still pass. */
  onGoToCheckout() {}
  /** Never calls its callback, like `onGoToCheckout`. */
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
