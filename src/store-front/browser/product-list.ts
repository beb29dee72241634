import { orvix } from '../../client/orvix'
import { type ProductRecord, productOf } from '../../client/records/product'
import type {
  BrandRecord,
  ProductSearchAnswer,
  PromoBannerRecord,
  SearchParams,
} from '../../client/records/search'
import { SkippableScroller } from '../../pieces/skippable-scroller'
import { lazyService } from '../../tools/lazy-service'
import { deepCopy, sameContent } from '../../tools/same-content'

/** How many products load at once. 18 tiles fill whole rows, whether a row has two or three. */
export const PAGE_SIZE = 18

/** The products that a search has found so far, with the banners between them. */
export class ProductList {
  banners: readonly PromoBannerRecord[] = []
  /** The brand, if the search is for a single brand. */
  brand?: BrandRecord
  /** Loads the products page by page, and keeps them. */
  readonly productsScroller: SkippableScroller<ProductSearchAnswer, ProductRecord>
  /** How far the shopper has scrolled, in px. */
  scrollTop = 0
  private readonly searchKey: unknown

  constructor(merchantId: string, search: SearchParams) {
    this.searchKey = toSearchKey(merchantId, search)
    this.productsScroller = new SkippableScroller(
      // The backend client adds fields to the search, so it gets a copy.
      orvix().merchants.search(merchantId, { ...search }),
      (page, { skip }) => {
        if (skip === 0) this.banners = page?.promo_banners ?? []
        this.brand ??= page?.brand
        return page?.products?.map(productOf)
      },
      Number(search.skip) || 0,
      PAGE_SIZE,
    )
    void this.productsScroller.fetchResults()
  }

  isSameSearch(merchantId: string, search: SearchParams): boolean {
    return sameContent(this.searchKey, toSearchKey(merchantId, search))
  }

  /** Whether the list is empty because its first products didn't load. */
  get hasFailed(): boolean {
    return !this.productsScroller.hasResults() && this.productsScroller.hasFailed()
  }

  /**
   * After every few products, a slide show of banners follows. Returns the index of its first banner: with 6
   * products per banner, this is banner 0 after product 5, and banner 1 after product 11.
   */
  bannerIndexAfter(productIndex: number, productsPerBanner?: number): number | undefined {
    if (!productsPerBanner || (productIndex + 1) % productsPerBanner) return undefined
    const bannerIndex = (productIndex + 1) / productsPerBanner - 1
    return bannerIndex < this.banners.length ? bannerIndex : undefined
  }
}

/**
 * The store and the search as a value to compare. `skip` is left out: it only says at which page of results
 * the search begins.
 */
function toSearchKey(merchantId: string, { skip: _, ...search }: SearchParams) {
  return [merchantId, deepCopy(search)]
}

const MAX_KEPT_LISTS = 10

/** Keeps lists of products, so that a shopper who goes back finds the same list. */
export class ProductListCache {
  private readonly lists = new Map<unknown, ProductList>()

  /** Returns the list that the shopper saw at this history entry, or begins a new one. */
  getList(historyEntry: unknown, merchantId: string, search: SearchParams): ProductList {
    const known = this.lists.get(historyEntry)
    if (known?.isSameSearch(merchantId, search) && !known.hasFailed) return known
    const list = new ProductList(merchantId, search)
    if (historyEntry === undefined) return list
    this.lists.delete(historyEntry)
    this.lists.set(historyEntry, list)
    const [oldest] = this.lists.keys()
    if (this.lists.size > MAX_KEPT_LISTS) this.lists.delete(oldest)
    return list
  }
}

export const productListCache = lazyService(() => new ProductListCache())
