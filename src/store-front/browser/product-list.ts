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

/** Whole rows of two tiles on a phone, and of three elsewhere. */
export const PAGE_SIZE = 18

/** A search of a store's products, as far as it has been read, and what stands around them. */
export class ProductList {
  banners: readonly PromoBannerRecord[] = []
  /** The one maker that the search is about. */
  brand?: BrandRecord
  readonly pages: SkippableScroller<ProductSearchAnswer, ProductRecord>
  /** How far the shopper has scrolled. */
  place = 0
  private readonly subject: unknown

  constructor(merchantId: string, search: SearchParams) {
    this.subject = subjectOf(merchantId, search)
    this.pages = new SkippableScroller(
      // The client writes into what it is given.
      orvix().merchants.search(merchantId, { ...search }),
      (page, { skip }) => {
        if (skip === 0) this.banners = page?.promo_banners ?? []
        this.brand ??= page?.brand
        return page?.products?.map(productOf)
      },
      Number(search.skip) || 0,
      PAGE_SIZE,
    )
    void this.pages.fetchResults()
  }

  /** Where a list begins makes it no other search. */
  isSameSearch(merchantId: string, search: SearchParams): boolean {
    return sameContent(this.subject, subjectOf(merchantId, search))
  }

  /** Nothing is there, and that says nothing of what the store has. */
  get hasFailed(): boolean {
    return !this.pages.hasResults() && this.pages.hasFailed()
  }

  /** Which banner stands after a product: one after every so many, as long as there are new ones. */
  bannerAfter(product: number, every?: number): number | undefined {
    if (!every || (product + 1) % every) return undefined
    const banner = (product + 1) / every - 1
    return banner < this.banners.length ? banner : undefined
  }
}

function subjectOf(merchantId: string, { skip: _, ...search }: SearchParams) {
  return [merchantId, deepCopy(search)]
}

/** So many lists back a shopper finds everything as it was. */
const MOST = 10

/** Lists outlive their views: who comes back from a product goes on where she was. */
export class ProductLists {
  private readonly lists = new Map<unknown, ProductList>()

  /** A visit is whatever tells one entry of the page's history from the others. */
  open(visit: unknown, merchantId: string, search: SearchParams): ProductList {
    const known = this.lists.get(visit)
    if (known?.isSameSearch(merchantId, search) && !known.hasFailed) return known
    const list = new ProductList(merchantId, search)
    if (visit === undefined) return list
    this.lists.delete(visit)
    this.lists.set(visit, list)
    const [oldest] = this.lists.keys()
    if (this.lists.size > MOST) this.lists.delete(oldest)
    return list
  }
}

export const productLists = service(() => new ProductLists())
