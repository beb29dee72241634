import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { getQueryStringParam } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { fetchPackedAPI } from '../bridge/resource-storage'
import { ADDITIONAL_PROPERTIES, type NavPathEntry, translate } from '../bridge/store-site-url'
import type { WidgetLocationData } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-end'
import type { MerchantRecord } from '../client/records/merchant'
import type { SearchParams } from '../client/records/search'
import { storeIdOf } from '../models/store-ids'
import { decodeEscapes } from '../tools/decode-escapes'
import { inBackground } from '../tools/in-background'
import { readRouteJson } from '../tools/route-json'
import { sameContent } from '../tools/same-content'
import {
  AddressedWidget,
  addressForWidget,
  type PageParams,
  savedRouteOf,
} from './addressed-widget'
import { nextWidgetNumber } from './base-widget'
import { escapeForRoute } from './escape-for-route'

export interface StoreFrontParams extends InitializationParams<'StoreFront'> {
  merchant_id?: string
}

const OWN_PARAMS = [
  'container-id',
  'product-id',
  'option-id',
  'title',
  'pm-query',
  'text-search',
  'basic-category',
  'category',
  'tags',
  // A list that plain words can't name. Left in the address, it would win over any later place.
  'products-query',
  'products-order',
  'products-skip',
  ...ADDITIONAL_PROPERTIES,
]

/**
 * So long, in ms, a page that comes back may take on a busy phone to be as high as it was. Whoever
 * scrolls on by herself ends that at once.
 */
const GROWING = 30_000

/** A store's catalogue in a frame of the merchant's page. */
export class StoreFrontWidget extends AddressedWidget<'StoreFront'> {
  readonly openProduct = this.askingOnceStarted('openProduct')
  readonly propertyClick = this.askingOnceStarted('propertyClick')
  readonly performAction = this.askingOnceStarted('performAction')
  readonly checkNotifications = this.asking('checkNotifications')
  /** The store front follows the shopper by itself: nobody answers. */
  readonly customerChanged = this.asking('customerChanged')
  merchant_id?: string
  /** By route, how far what scrolls the shop was scrolled: a frame that grows has no place of its own. */
  private readonly places = new Map<string | undefined, { scroller: Element; top: number }>()
  /** Where the page has to scroll after a step back, until it is high enough for that. */
  private returning?: {
    route: string
    scroller: Element
    top: number
    until: number
    hasBrowserScrolled: boolean
  }

  constructor(
    element: string | Element,
    { merchant_id, ...settings }: StoreFrontParams = {},
    onReady?: (widget: StoreFrontWidget) => void,
  ) {
    const number = nextWidgetNumber('StoreFront')
    const route = keptRoute(number, merchant_id) ?? translate(merchant_id, addressForWidget(number))
    if (merchant_id) {
      // The page in the frame asks for the same, and finds it under way.
      void fetchPackedAPI(`merchants/${merchant_id}/web_categories.json`, {
        with_open_category_id: true,
      })
      void fetchPackedAPI(`merchants/${merchant_id}/web_header_categories.json`)
      // What the store has to say stands above all else, which waits for it.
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
    // A site's own policy may keep our sheets away, which would do that.
    this.iframe!.container!.style.height = '100%'
    this.merchant_id = merchant_id
    this.registerMessages(['openEvent', 'innerHeightChanged', 'checkAvailabilityInOtherLocations'])
    // Some sites stand in a part of their page that scrolls by itself.
    const keep = ({ target }: Event) => {
      const scroller = target === document ? document.documentElement : (target as Element)
      if (!scroller.contains(this.iframe!.frame!) || this.isReturning(scroller)) return
      this.returning = undefined
      this.places.set(this.lastLocationHash, { scroller, top: scroller.scrollTop })
    }
    document.addEventListener('scroll', keep, { capture: true, passive: true })
  }

  setMerchant(merchant: MerchantRecord | string) {
    this.merchant_id = storeIdOf(merchant)
    this.updateLocationHash(`#/widget/${this.merchant_id}/search`)
  }

  async showProducts(query: SearchParams) {
    const place = await this.makeCall('parseQuery', query)
    if (!place) return
    const { query_params = '', query: text = '', nav_path = '' } = place
    this.updateLocationHash(
      `#/widget/${this.merchant_id}/search?query_params=${escapeForRoute(query_params)}&query=${escapeForRoute(text)}&nav_path=${escapeForRoute(nav_path)}`,
    )
  }

  /** The search that a route in the page's hash asks for. */
  getQueryParams(): unknown {
    const text = getQueryStringParam('query_params', this._getLocationHashValue() ?? '#')
    return text === undefined ? undefined : (readRouteJson(text) ?? decodeEscapes(text))
  }

  hasQueryParams(): boolean {
    // Shorter ones say nothing, like "{}".
    return (JSON.stringify(this.getQueryParams()) ?? '').length > 6
  }

  protected ownParams() {
    return OWN_PARAMS
  }

  protected paramsOf({ stateName, state }: WidgetLocationData): PageParams | undefined {
    switch (stateName) {
      case 'widget.product':
        return present([
          ['product-id', state.product_id],
          ['option-id', state.option_id],
        ])
      case 'widget.containers':
        return present([
          ['container-id', lastStep(state)?.id],
          ['title', lastStep(state)?.title],
        ])
      case 'widget.search': {
        const query = Object(read(state.query_params))
        const { order, skip, limit: _, ...search } = query
        const params = paramsOfSearch(search)
        if (isWhole(params, search))
          return present([...params, ['products-order', order], ['products-skip', skip]])
        // Blanks would become "+", which a ready-made query takes as it stands.
        const text = JSON.stringify(query).replaceAll(' ', '\\u0020')
        return present([...params, ['products-query', text], ['title', lastStep(state)?.title]])
      }
    }
    return undefined
  }

  protected override goneBackTo(route: string) {
    const place = this.places.get(route)
    const until = Date.now() + GROWING
    this.returning = place?.top ? { route, ...place, until, hasBrowserScrolled: false } : undefined
    // Before the next frame the browser scrolls to the place that it has kept itself. That is the top of
    // the screen after this one if the frame had scrolled there before this page added the history entry.
    requestAnimationFrame(() => this.settle())
  }

  protected override answer(message: Operation<'StoreFront'>, argument?: unknown) {
    const said = super.answer(message, argument)
    if (message === 'innerHeightChanged') this.settle()
    return said
  }

  /** Whether the page is still on its way back to its place, and the shopper has not scrolled it herself. */
  private isReturning(scroller: Element) {
    const { returning } = this
    if (returning?.route !== this.lastLocationHash) return false
    const { scrollTop, clientHeight, scrollHeight } = scroller
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 1
    return !returning.hasBrowserScrolled || scroller !== returning.scroller || isAtEnd
  }

  /** Scrolls back to the shopper's place, or as near to it as the page's height allows so far. */
  private settle() {
    if (!this.returning) return
    this.returning.hasBrowserScrolled = true
    const { route, scroller, top, until } = this.returning
    // She may have gone on meanwhile.
    const isThere = Date.now() < until && route === this.lastLocationHash
    if (isThere) scroller.scrollTo({ top, behavior: 'instant' })
    if (!isThere || scroller.scrollTop >= top - 1) this.returning = undefined
  }

  protected routeOfAddress() {
    const route = translate(this.merchant_id, addressForWidget(this.number))
    return route && `#${route}`
  }
}

/** After a reload the history still knows the place, with the way that led there. */
function keptRoute(number: number, merchantId?: string): string | undefined {
  const route = savedRouteOf(history.state, 'StoreFront', number)
  return route?.startsWith(`#/widget/${merchantId}/`) ? route.slice(1) : undefined
}

function lastStep({ nav_path }: WidgetLocationData['state']): NavPathEntry | undefined {
  const path = read(nav_path)
  return Array.isArray(path) ? path[path.length - 1] : undefined
}

function paramsOfSearch(query: SearchParams): PageParams {
  // Searches name their properties each by itself, or all in one record.
  const together = Object(query.additional_properties)
  return present([
    ['pm-query', query.text],
    ...all('category', query.views),
    ...all('basic-category', query.basic_category),
    ...all('tags', query.tags),
    ...ADDITIONAL_PROPERTIES.flatMap(name =>
      all(name, query[`additional_properties[${name}][]`] ?? together[name]),
    ),
  ])
}

/** Whether an address with these leads to the whole search. */
function isWhole(params: PageParams, search: SearchParams) {
  const { additional_properties: together, ...each } = search
  for (const [name, values] of Object.entries(Object(together)))
    each[`additional_properties[${name}][]`] = values
  const route = translate('any', `?${new URLSearchParams(params)}`)
  return sameContent(read(getQueryStringParam('query_params', route)), each)
}

function all(name: string, values: unknown): [string, unknown][] {
  return [values].flat().map(value => [name, value])
}

function present(params: [name: string, value: unknown][]): PageParams {
  return params.flatMap(([name, value]) => (value ? [[name, String(value)]] : []))
}

function read(text: unknown): unknown {
  return typeof text === 'string' ? readRouteJson(text) : text
}
