import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { getQueryStringParam } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { fetchAPIOrBlob } from '../bridge/resource-storage'
import { ADDITIONAL_PROPERTIES, type NavPathEntry, translate } from '../bridge/store-site-url'
import type { WidgetLocationData } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-endpoint'
import type { MerchantRecord } from '../client/records/merchant'
import type { SearchParams } from '../client/records/search'
import { storeIdOf } from '../models/store-ids'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { inBackground } from '../tools/in-background'
import { readRouteJson } from '../tools/route-json'
import { sameContent } from '../tools/same-content'
import { nextWidgetNumber } from './base-widget'
import { escapeForRoute } from './escape-for-route'
import { findRouteInState, LinkableWidget, type UrlParams, urlForWidget } from './linkable-widget'

export interface StoreFrontParams extends InitializationParams<'StoreFront'> {
  merchant_id?: string
}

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

/**
 * How long to go on restoring the old scroll position after a step back, in ms. The page is too short for
 * this position until the shop has loaded.
 */
const SCROLL_RESTORE_TIMEOUT_MS = 30_000

/** A new screen scrolls the page to the shop's top, and reports its route at most this many ms later. */
const MAX_ROUTE_REPORT_DELAY_MS = 1000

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
  /** The scroll position at each route. `scroller` is the page, or the part of the page that scrolls. */
  private readonly scrollPositions = new Map<
    string | undefined,
    { scroller: Element; top: number }
  >()
  /** The scroll position to restore after a step back, until the page is high enough for it. */
  private scrollTarget?: {
    route: string
    scroller: Element
    top: number
    until: number
    /** Whether the browser has already scrolled to the position that it has saved itself. */
    isBrowserDone: boolean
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
      iframe_id: 'pellmora-store-front-iframe',
      widget_base_url: buildURL('store_front'),
      widget_url_hash: route && `#${route}`,
      initialization_params: settings,
      on_ready: onReady,
    })
    // A site's content policy may block our style sheet, which sets the same height.
    this.iframe!.container!.style.height = '100%'
    this.merchant_id = merchant_id
    this.registerMessages(['openEvent', 'innerHeightChanged', 'checkAvailabilityInOtherLocations'])
    let delayedSave: ReturnType<typeof setTimeout>
    // On some sites only a part of the page scrolls. So this listens to the scrolling of all elements.
    const savePosition = ({ target }: Event) => {
      const scroller = target === document ? document.documentElement : (target as Element)
      const frame = this.iframe!.frame!
      if (!scroller.contains(frame) || this.isRestoring(scroller)) return
      this.scrollTarget = undefined
      const route = this.lastLocationHash
      const position = { scroller, top: scroller.scrollTop }
      const save = () => {
        if (route === this.lastLocationHash) this.scrollPositions.set(route, position)
      }
      clearTimeout(delayedSave)
      // Near the shop's top, it may be a new screen that has scrolled the page, and not the shopper. So the
      // position is saved only if no new route is reported soon.
      if (Math.abs(frame.getBoundingClientRect().top) > innerHeight) save()
      else delayedSave = setTimeout(save, MAX_ROUTE_REPORT_DELAY_MS)
    }
    document.addEventListener('scroll', savePosition, { capture: true, passive: true })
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

  protected override onHistoryStep(route: string) {
    const position = this.scrollPositions.get(route)
    const until = Date.now() + SCROLL_RESTORE_TIMEOUT_MS
    this.scrollTarget = position?.top
      ? { route, ...position, until, isBrowserDone: false }
      : undefined
    // The browser also restores a position. Often that is the shop's top, because a new screen scrolls there
    // before the browser saves the old screen's position. So ours is restored after the browser's.
    requestAnimationFrame(() => this.restoreScroll())
  }

  protected override runCallback(message: Operation<'StoreFront'>, argument?: unknown) {
    const answer = super.runCallback(message, argument)
    if (message === 'innerHeightChanged') this.restoreScroll()
    return answer
  }

  /** Whether the page scrolls because the old position is being restored, and not because of the shopper. */
  private isRestoring(scroller: Element) {
    const { scrollTarget } = this
    if (scrollTarget?.route !== this.lastLocationHash) return false
    const { scrollTop, clientHeight, scrollHeight } = scroller
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 1
    return !scrollTarget.isBrowserDone || scroller !== scrollTarget.scroller || isAtEnd
  }

  /** Scrolls to the old position, or as near to it as the page's present height allows. */
  private restoreScroll() {
    if (!this.scrollTarget) return
    this.scrollTarget.isBrowserDone = true
    const { route, scroller, top, until } = this.scrollTarget
    // If the shopper has gone to another screen meanwhile, the old position is no longer wanted.
    const isWanted = Date.now() < until && route === this.lastLocationHash
    if (isWanted) scroller.scrollTo({ top, behavior: 'instant' })
    if (!isWanted || scroller.scrollTop >= top - 1) this.scrollTarget = undefined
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
