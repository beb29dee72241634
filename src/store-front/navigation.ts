import type { NavPathEntry } from '../bridge/store-site-url'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import { readRouteJson } from '../tools/route-json'
import type { Router } from '../view/router'

/** Whether a list of products shows tiles, or rows below each other. */
export type ProductListLayout = 'tile' | 'list'

/**
 * The screens of the store front, with the parameters in their URLs. `query_params` is the search and
 * `nav_path` the breadcrumbs, both as JSON.
 */
export interface StoreFrontScreens {
  /** The layout around all other screens. */
  widget: { merchant_id: string }
  /** The products that a search has found. */
  'widget.search': {
    query_params?: string
    /** The searched text, which the search box shows. */
    query?: string
    nav_path?: string
    /** HTML above the list. It isn't part of the URL, so a reload shows the list without it. */
    section_text?: string
    style?: ProductListLayout
  }
  /** The store's home page, or another page of shelves and banners that the store has arranged. */
  'widget.containers': { nav_path?: string; style?: ProductListLayout }
  'widget.product': {
    product_id: string
    nav_path?: string
    option_id?: string
    style?: ProductListLayout
  }
}

/** The parameters in the URL of a page with search results. */
interface SearchLocation {
  query_params: string
  query?: string
  nav_path: string
}

/** Reads the breadcrumbs from their JSON in a URL. Unreadable breadcrumbs are left out. */
export function readBreadcrumbs(text?: string): NavPathEntry[] {
  const entries = text ? readRouteJson(text) : undefined
  if (!Array.isArray(entries)) return []
  const steps = entries.filter(step => step && typeof step === 'object')
  return steps.map(step => (step.query ? { ...step, query: withoutStore(step.query) } : step))
}

/** Reads a search from its JSON in a URL. An unreadable text counts as a search for all products. */
export function parseSearchJson(text?: string): SearchParams {
  const query = text ? readRouteJson(text) : undefined
  return query && typeof query === 'object' && !Array.isArray(query) ? withoutStore(query) : {}
}

/** Removes the store from a search: the shopper may have copied the URL from another store's page. */
function withoutStore(query: object): SearchParams {
  return Object.fromEntries(Object.entries(query).filter(([name]) => !/^merchant_id/.test(name)))
}

/**
 * The URL parameters of the page that lists the products for `queryParams`. Without `searchedText` and
 * `breadcrumbs`, this search is the page's only breadcrumb.
 */
export function toSearchUrlParams(
  queryParams: SearchParams = {},
  searchedText?: string,
  breadcrumbs?: readonly NavPathEntry[],
): SearchLocation {
  const text = searchedText ?? queryParams.text
  const isOnlyBreadcrumb = searchedText === undefined && !breadcrumbs
  const steps =
    breadcrumbs ?? (isOnlyBreadcrumb ? [{ id: text, query: queryParams, title: text }] : [])
  return {
    query_params: JSON.stringify(queryParams),
    query: text,
    nav_path: JSON.stringify(steps.map(step => ({ ...step, id: step.id || step.title }))),
  }
}

/** The breadcrumbs up to the one with this id. If no breadcrumb has this id, all breadcrumbs. */
function breadcrumbsUpTo(breadcrumbs: readonly NavPathEntry[], id?: string): NavPathEntry[] {
  const index = id === undefined ? -1 : breadcrumbs.findIndex(step => step.id === id)
  return index < 0 ? [...breadcrumbs] : breadcrumbs.slice(0, index + 1)
}

/**
 * Opens the pages of the store front. The breadcrumbs are part of the URL, so that a reload, a copied link
 * and the back button restore them.
 */
export class StoreFrontNavigationService {
  /** Records of opened products. A product's page shows the known record while it loads the newest one. */
  private readonly loadedProducts = new Map<string, ProductRecord>()

  constructor(private readonly router: Router<StoreFrontScreens>) {}

  navigateToSearch(
    query?: SearchParams,
    text?: string,
    breadcrumbs?: readonly NavPathEntry[],
    sectionText?: string,
  ) {
    return this.router.go('widget.search', {
      ...toSearchUrlParams(query, text, breadcrumbs),
      section_text: sectionText,
      style: this.style,
    })
  }

  /** Lists all products of the store. */
  exploreAll() {
    return this.navigateToSearch({}, undefined, [{ title: 'All Products', query: {} }])
  }

  navigateToProduct(id: string, merchantId?: string) {
    return this.router.go('widget.product', {
      merchant_id: merchantId,
      product_id: id,
      nav_path: JSON.stringify(this.breadcrumbs),
      style: this.style,
    })
  }

  /** Opens a page that the store has arranged. The page becomes the last breadcrumb. */
  navigateToContainer(container: NavPathEntry) {
    const breadcrumbs = breadcrumbsUpTo(this.breadcrumbs, container.id)
    if (!breadcrumbs.some(({ id }) => id === container.id))
      breadcrumbs.push({ ...container, type: 'container' })
    return this.router.go('widget.containers', {
      nav_path: JSON.stringify(breadcrumbs),
      style: this.style,
    })
  }

  goBackHome() {
    return this.router.go('widget.containers', { style: this.style })
  }

  /** Opens a breadcrumb's page. */
  goToPath(step: NavPathEntry) {
    if (step.type === 'container' || !step.query) return this.navigateToContainer(step)
    return this.navigateToSearch(step.query, undefined, breadcrumbsUpTo(this.breadcrumbs, step.id))
  }

  rememberProduct(product: ProductRecord) {
    this.loadedProducts.set(String(product.id), product)
  }

  findLoadedProduct(id: string): ProductRecord | undefined {
    return this.loadedProducts.get(id)
  }

  private get breadcrumbs(): NavPathEntry[] {
    return readBreadcrumbs(this.params.nav_path)
  }

  private get style() {
    return this.params.style
  }

  private get params(): StoreFrontScreens['widget.search'] {
    return this.router.current?.params ?? {}
  }
}
