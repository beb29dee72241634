/*
 * Embeds one container of a store in a frame and tells the frame through its URL hash what to
 * show. The constructor and `showProducts` both get that hash from `routeOf`, so a first load and
 * a later change of the query use the same form of route. Messages from the frame are registered
 * by name.
 */
import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { SearchParams } from '../client/records/search'
import { BaseWidget } from './base-widget'
import { escapeForRoute } from './escape-for-route'

export interface ContainersParams extends InitializationParams<'Containers'> {
  merchant_id: string
  container_id: string
  /** Limits which products the container shows. */
  query_params?: SearchParams
}

/** The messages that the widget can send to the merchant's page. */
export const CONTAINERS_MESSAGES = [
  'openProducts',
  'openProductSearch',
  'openProductsQuery',
  'openBasicCategory',
  'openCategory',
  'openEvent',
  'openProduct',
  'useCoupon',
  'innerHeightChanged',
] as const

/** Shows a container, a store's block of products and pictures, on any page of the merchant's site. */
export class ContainersWidget extends BaseWidget<'Containers'> {
  readonly performAction = this.methodWhenReady('performAction')
  merchant_id: string
  container_id: string
  query_params?: SearchParams

  constructor(
    element: string | Element,
    params: ContainersParams,
    onReady?: (widget: ContainersWidget) => void,
  ) {
    const { merchant_id, container_id, query_params } = params
    // The fields can't be set before this call, so the route is built from the parameters.
    super({
      name: 'Containers',
      element,
      iframe_id: 'pellmora-containers-iframe',
      widget_base_url: buildURL('containers'),
      widget_url_hash: routeOf(merchant_id, container_id, query_params),
      initialization_params: params,
      on_ready: onReady,
    })
    this.merchant_id = merchant_id
    this.container_id = container_id
    this.query_params = query_params
    this.registerMessages(CONTAINERS_MESSAGES)
  }

  /**
   * Only builds a route: the frame and the widget's fields stay as they are.
   */
  buildUrlHash(merchantId: string, containerId: string, query?: SearchParams) {
    return routeOf(merchantId, containerId, query)
  }

  showProducts(query: SearchParams) {
    this.query_params = query
    this.updateLocationHash(routeOf(this.merchant_id, this.container_id, query))
  }
}

function routeOf(merchantId: string, containerId: string, query?: SearchParams) {
  const route = `#/widget/${merchantId}/containers/${containerId}`
  // Without a query the route ends after the container's id, as in `#/widget/5/containers/7`. An
  // empty object still counts as a query and is added as escaped JSON.
  return query ? `${route}?query_params=${escapeForRoute(JSON.stringify(query))}` : route
}
