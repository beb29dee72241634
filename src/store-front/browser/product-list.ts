import { orvix } from '../../client/orvix'
import { type ProductRecord, productOf } from '../../client/records/product'
import type {
  BrandRecord,
  ProductSearchAnswer,
  PromoBannerRecord,
  SearchParams,
} from '../../client/records/search'
import { SkippableScroller } from '../../pieces/skippable-scroller'
import { deepCopy, sameContent } from '../../tools/same-content'
import { service } from '../../tools/service'

/**
 * How many products load at once. They fill whole rows of two tiles on a phone, and of three on wider
 * screens.
 */
export const PAGE_SIZE = 18

/** The products that a search has found so far, with the banners between them. */
export class ProductList {
  banners: readonly PromoBannerRecord[] = []
  /** The brand, if the search is for a single one. */
  brand?: BrandRecord
  readonly products: SkippableScroller<ProductSearchAnswer, ProductRecord>
  /** How far the shopper has scrolled, in px. */
  scrollTop = 0
  /** The store and the search to which this list belongs. */
  private readonly searchKey: unknown

  constructor(merchantId: string, search: SearchParams) {
    this.searchKey = toSearchKey(merchantId, search)
    this.products = new SkippableScroller(
      // A copy, because the backend client adds fields to it.
      orvix().merchants.search(merchantId, { ...search }),
      (page, { skip }) => {
        if (skip === 0) this.banners = page?.promo_banners ?? []
        this.brand ??= page?.brand
        return page?.products?.map(productOf)
      },
      Number(search.skip) || 0,
      PAGE_SIZE,
    )
    void this.products.fetchResults()
  }

  /** Whether this list belongs to this search. The list may begin at another page of results. */
  isSameSearch(merchantId: string, search: SearchParams): boolean {
    return sameContent(this.searchKey, toSearchKey(merchantId, search))
  }

  /** Whether the list is empty only because it didn't load. */
  get hasFailed(): boolean {
    return !this.products.hasResults() && this.products.hasFailed()
  }

  /**
   * Index of the banner that follows a product. If there is one after `every` 6 products, banner 0
   * follows product 5, and banner 1 follows product 11. Each banner appears once.
   */
  bannerIndexAfter(product: number, every?: number): number | undefined {
    if (!every || (product + 1) % every) return undefined
    const banner = (product + 1) / every - 1
    return banner < this.banners.length ? banner : undefined
  }
}

function toSearchKey(merchantId: string, { skip: _, ...search }: SearchParams) {
  return [merchantId, deepCopy(search)]
}

/** How many lists are kept. */
const MAX_KEPT_LISTS = 10

/**
 * Keeps lists after their screen has closed. A shopper who comes back from a product finds the same
 * list.
 */
export class ProductLists {
  private readonly lists = new Map<unknown, ProductList>()

  /**
   * Returns the list of products for a search. `visit` identifies an entry of the page's history: if the
   * shopper goes back to this entry, she gets the same list again.
   */
  getList(visit: unknown, merchantId: string, search: SearchParams): ProductList {
    const known = this.lists.get(visit)
    if (known?.isSameSearch(merchantId, search) && !known.hasFailed) return known
    const list = new ProductList(merchantId, search)
    if (visit === undefined) return list
    this.lists.delete(visit)
    this.lists.set(visit, list)
    const [oldest] = this.lists.keys()
    if (this.lists.size > MAX_KEPT_LISTS) this.lists.delete(oldest)
    return list
  }
}

export const productLists = service(() => new ProductLists())
