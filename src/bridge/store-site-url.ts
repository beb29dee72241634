import type { SearchParams } from '../client/records/search'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { getQueryStringParam, getUrlParamsArray } from './page/page-address'

/*
 * Merchants link to products with parameters on a page of their own site, like `?product-id=12`. This file
 * turns such a URL into the route at which our widget on that page opens: `/widget/<store>/product/12`.
 *
 * Escapes like "%20" stay in the route. `readRouteJson` decodes them later.
 */

/** The properties by which a URL can filter products, like "?brand=Foo&region=Rioja". */
export const ADDITIONAL_PROPERTIES = [
  'basic_category',
  'brand',
  'country',
  'price_range',
  'region',
  'size',
  'state',
  'type',
  'varietal',
  'subtype',
]

/** A breadcrumb above a list of products, like "Wine" or "Red Wine". */
export interface NavPathEntry {
  title?: string
  query?: SearchParams
  id?: string
  /** Whether "clear filters" removes this breadcrumb. */
  filter?: boolean
  /** With this type, or without `query`, the breadcrumb opens a list that the store has arranged. */
  type?: 'container'
}

type Id = string | number | null | undefined

/** Turns a page's URL into the route at which our widget with the store's products opens. */
export function translate(merchantId: Id, url?: string): string | undefined {
  return merchantId ? new UrlTranslation(merchantId, url).translateUrl() : undefined
}

/** Turns a page's URL into the route at which our widget with the store's wine clubs opens. */
export function translate_wine_clubs(merchantId: Id, url?: string): string {
  return new UrlTranslation(merchantId, url).translateWineClubUrl()
}

export const url_translation = {
  translate,
  translate_wine_clubs,
  knownAdditionalProperties: () => ADDITIONAL_PROPERTIES,
}

class UrlTranslation {
  /** The beginning of all routes: "/widget/12" for the store 12. */
  private readonly baseRoute: string
  private readonly url?: string
  private query: Record<string, string | string[]> = {}
  private readonly navPath: NavPathEntry[] = []

  constructor(merchantId: Id, url?: string) {
    this.baseRoute = `/widget/${merchantId}`
    this.url = url
  }

  /** A URL can have parameters for several routes. The first method that finds its parameters decides. */
  translateUrl(): string {
    return (
      this.translateProductsQuery() ??
      this.translateAdditionalPropertiesUrl() ??
      this.translateProductUrl() ??
      this.translateSingleContainerUrl() ??
      `${this.baseRoute}/containers`
    )
  }

  translateWineClubUrl(): string {
    const club = this.param('club-id')
    return club ? `${this.baseRoute}/wine_club?club_id=${club}` : `${this.baseRoute}/wine_clubs`
  }

  /** Ignores a query that can't be read. Otherwise the search would show all products of the store. */
  private translateProductsQuery() {
    const text = this.param('products-query')
    const query = text && readQuery(text)
    if (!query) return undefined
    const title = this.title('Filtered Results')
    return this.searchRoute(text, [{ title, query, id: 'product-query', filter: true }])
  }

  /** Returns the route of a search by category, tag, text or product property. */
  private translateAdditionalPropertiesUrl() {
    if (!this.url) return undefined
    this.pushValue('category', 'views')
    // With the category "Wine" and its basic category "Rosé", the backend would find all wines.
    if (this.param('basic-category')) delete this.query.views
    this.pushValue('basic-category', 'basic_category')
    this.pushValue('tags', 'tags')
    this.pushValue('pm-query', 'text')
    this.pushValue('text-search', 'text')
    this.pushAdditionalProperties(this.url)
    if (!this.navPath.length) return undefined
    return this.searchRoute(encodeJson({ ...this.query, ...this.sortingAndOffset() }), this.navPath)
  }

  /** Adds a parameter of the page's URL to the search (as `field`) and to the breadcrumbs. */
  private pushValue(param: string, field: string) {
    const text = this.param(param)
    if (!text) return
    const id = getValue(text)
    const value = field === 'text' ? id : field === 'views' ? id.split(',') : [id]
    this.query[field] = value
    this.navPath.push({ title: this.title(id), query: { [field]: value }, id })
  }

  private pushAdditionalProperties(url: string) {
    for (const [key, texts] of Object.entries(getUrlParamsArray(url))) {
      if (!ADDITIONAL_PROPERTIES.includes(key)) continue
      const values: string[] = []
      for (const text of texts) {
        if (text === undefined) continue
        // The last value in the URL can have the URL's hash at its end.
        const id = getValue(text.replace(/#.*/, ''))
        values.push(id)
        this.query = { ...this.query, [`additional_properties[${key}][]`]: [...values] }
        this.navPath.push({ title: getValueAsTitle(id), query: this.query, id, filter: true })
      }
    }
  }

  /** How the search's results are sorted, and how many of them to skip. */
  private sortingAndOffset() {
    const [order, skip] = [this.param('products-order'), this.param('products-skip')]
    return { ...(order && { order: getValue(order) }), ...(skip && { skip }) }
  }

  private translateProductUrl() {
    const product = this.param('product-id')
    if (!product) return undefined
    const option = this.param('option-id')
    return `${this.baseRoute}/product/${product}${option ? `?option_id=${option}` : ''}`
  }

  private translateSingleContainerUrl() {
    const id = this.param('container-id')
    if (!id) return undefined
    return `${this.baseRoute}/containers?nav_path=${encodeJson([{ title: this.title(id), id }])}`
  }

  private searchRoute(query: string, path: NavPathEntry[]) {
    return `${this.baseRoute}/search?query_params=${query}&nav_path=${encodeJson(path)}`
  }

  private title(otherwise: string) {
    return getValueAsTitle(this.param('title') || otherwise)
  }

  private param(key: string) {
    return getQueryStringParam(key, this.url)
  }
}

/** Replaces "+" by a space, because merchants' links have "+" for spaces. */
function getValue(text: string) {
  return text.replaceAll('+', ' ')
}

/** Replaces "+" and "_-" by a space, because merchants' links have these for spaces in titles. */
function getValueAsTitle(text: string) {
  return text.replace(/\+|_-/g, ' ')
}

function encodeJson(value: object) {
  return encodeURIComponent(JSON.stringify(value))
}

function readQuery(text: string): SearchParams | undefined {
  try {
    const query = JSON.parse(decodePercentEscapes(text))
    return query && typeof query === 'object' ? query : undefined
  } catch {
    return undefined
  }
}
