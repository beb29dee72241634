import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { getQueryStringParam } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { fetchAPIOrBlob } from '../bridge/resource-storage'
import { ADDITIONAL_PROPERTIES, type NavPathEntry, translate } from '../bridge/store-site-url'
import type { WidgetLocationData } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import type { SearchParams } from '../client/records/search'
import { storeIdOf } from '../models/store-ids'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { inBackground } from '../tools/in-background'
import { readRouteJson } from '../tools/route-json'
import { sameContent } from '../tools/same-content'
import { nextWidgetNumber } from './base-widget'
import { addEarlyFrame } from './early-frame'
import { escapeForRoute } from './escape-for-route'
import { findRouteInState, LinkableWidget, type UrlParams, urlForWidget } from './linkable-widget'

export interface StoreFrontParams extends InitializationParams<'StoreFront'> {
  merchant_id?: string
}

const FRAME_ID = 'pellmora-store-front-iframe'

/** The parameters with which the page's URL describes what the shop shows. */
const URL_PARAM_NAMES = [
  'container-id',
  'product-id',
  'option-id',
  'title',
  'pm-query',
  'text-search',
  'basic-category',
  'category',
  'tags',
  // A search that the other parameters can't describe.
  'products-query',
  'products-order',
  'products-skip',
  ...ADDITIONAL_PROPERTIES,
]

/** A store's catalogue in a frame of the merchant's page. */
export class StoreFrontWidget extends LinkableWidget<'StoreFront'> {
  readonly openProduct = this.methodWhenReady('openProduct')
  /** Shows the products with a property that the shopper has tapped, like a country. */
  readonly propertyClick = this.methodWhenReady('propertyClick')
  readonly performAction = this.methodWhenReady('performAction')
  /** Shows the store's message for its shoppers, if there is a new one. */
  readonly checkNotifications = this.methodFor('checkNotifications')
  /** Has no effect: the store front notices sign-ins itself. Deployers and merchants' code still call it. */
  readonly customerChanged = this.methodFor('customerChanged')
  merchant_id?: string

  /** Starts to load the store front's page in an element, for a `StoreFrontWidget` that is made there later. */
  static loadEarly(element: Element) {
    addEarlyFrame(element, FRAME_ID, buildURL('store_front/'))
  }

  constructor(
    element: string | Element,
    { merchant_id, ...settings }: StoreFrontParams = {},
    onReady?: (widget: StoreFrontWidget) => void,
  ) {
    const number = nextWidgetNumber('StoreFront')
    const route =
      findSavedRoute(number, merchant_id) ?? translate(merchant_id, urlForWidget(number))
    if (merchant_id) {
      // The page in the frame needs the same answers. It gets them sooner if they are requested now.
      void fetchAPIOrBlob(`merchants/${merchant_id}/web_categories.json`, {
        with_open_category_id: true,
      })
      void fetchAPIOrBlob(`merchants/${merchant_id}/web_header_categories.json`)
      // The store's record may have a message for the top of the shop. The shop's home screen waits for it.
      inBackground(call('SDK_getMerchant', merchant_id))
    }
    super({
      name: 'StoreFront',
      element,
      iframe_id: FRAME_ID,
      widget_base_url: buildURL('store_front'),
      widget_url_hash: route && `#${route}`,
      initialization_params: settings,
      on_ready: onReady,
    })
    // A site's content policy may block our style sheet, which sets the same height.
    this.iframe!.container!.style.height = '100%'
    this.merchant_id = merchant_id
    this.registerMessages(['openEvent', 'innerHeightChanged', 'checkAvailabilityInOtherLocations'])
  }

  /** Shows all products of another store. */
  setMerchant(merchant: MerchantRecord | string) {
    this.merchant_id = storeIdOf(merchant)
    this.updateLocationHash(`#/widget/${this.merchant_id}/search`)
  }

  /** Shows the products that a search finds. */
  async showProducts(query: SearchParams) {
    const searchParams = await this.makeCall('parseQuery', query)
    if (!searchParams) return
    const { query_params = '', query: text = '', nav_path = '' } = searchParams
    this.updateLocationHash(
      `#/widget/${this.merchant_id}/search?query_params=${escapeForRoute(query_params)}&query=${escapeForRoute(text)}&nav_path=${escapeForRoute(nav_path)}`,
    )
  }

  /** The search that the shop shows, if the hash of the merchant's page has the shop's route. */
  getQueryParams(): unknown {
    const text = getQueryStringParam('query_params', this._getLocationHashValue() ?? '#')
    return text === undefined ? undefined : (readRouteJson(text) ?? decodePercentEscapes(text))
  }

  /** Whether the shop shows a search. */
  hasQueryParams(): boolean {
    // A shorter text, like "{}", isn't a search.
    return (JSON.stringify(this.getQueryParams()) ?? '').length > 6
  }

  protected urlParamNames() {
    return URL_PARAM_NAMES
  }

  protected toUrlParams({ stateName, state }: WidgetLocationData): UrlParams | undefined {
    switch (stateName) {
      case 'widget.product':
        return withoutEmpty([
          ['product-id', state.product_id],
          ['option-id', state.option_id],
        ])
      case 'widget.containers':
        return withoutEmpty([
          ['container-id', findLastBreadcrumb(state)?.id],
          ['title', findLastBreadcrumb(state)?.title],
        ])
      case 'widget.search': {
        const query = Object(parseJson(state.query_params))
        const { order, skip, limit: _, ...search } = query
        const params = toSearchUrlParams(search)
        if (describesSearch(params, search))
          return withoutEmpty([...params, ['products-order', order], ['products-skip', skip]])
        // `URLSearchParams` writes a space as "+", which would stay in this parameter's text when it is read.
        const text = JSON.stringify(query).replaceAll(' ', '\\u0020')
        return withoutEmpty([
          ...params,
          ['products-query', text],
          ['title', findLastBreadcrumb(state)?.title],
        ])
      }
    }
    return undefined
  }

  protected routeFromUrl() {
    const route = translate(this.merchant_id, urlForWidget(this.widgetNumber))
    return route && `#${route}`
  }
}

/** The route before a reload. Unlike the page's URL, it has the categories that led to the screen. */
function findSavedRoute(number: number, merchantId?: string): string | undefined {
  const route = findRouteInState(history.state, 'StoreFront', number)
  return route?.startsWith(`#/widget/${merchantId}/`) ? route.slice(1) : undefined
}

function findLastBreadcrumb({ nav_path }: WidgetLocationData['state']): NavPathEntry | undefined {
  const path = parseJson(nav_path)
  return Array.isArray(path) ? path[path.length - 1] : undefined
}

function toSearchUrlParams(query: SearchParams): UrlParams {
  // A search has each property in its own field, like `additional_properties[country][]`, or all of them in
  // one record.
  const allProperties = Object(query.additional_properties)
  return withoutEmpty([
    ['pm-query', query.text],
    ...toParams('category', query.views),
    ...toParams('basic-category', query.basic_category),
    ...toParams('tags', query.tags),
    ...ADDITIONAL_PROPERTIES.flatMap(name =>
      toParams(name, query[`additional_properties[${name}][]`] ?? allProperties[name]),
    ),
  ])
}

/** Whether a URL with these parameters leads to exactly this search. */
function describesSearch(params: UrlParams, search: SearchParams) {
  const { additional_properties: allProperties, ...fields } = search
  for (const [name, values] of Object.entries(Object(allProperties)))
    fields[`additional_properties[${name}][]`] = values
  const route = translate('any', `?${new URLSearchParams(params)}`)
  return sameContent(parseJson(getQueryStringParam('query_params', route)), fields)
}

/** Creates a parameter for each value, because a name can occur several times in a URL. */
function toParams(name: string, values: unknown): [string, unknown][] {
  return [values].flat().map(value => [name, value])
}

function withoutEmpty(params: [name: string, value: unknown][]): UrlParams {
  return params.flatMap(([name, value]) => (value ? [[name, String(value)]] : []))
}

function parseJson(text: unknown): unknown {
  return typeof text === 'string' ? readRouteJson(text) : text
}
