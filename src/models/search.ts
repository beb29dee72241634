import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { PagedCall } from '../client/paged-call'
import { type ProductRecord, productOf } from '../client/records/product'
import type {
  BarcodeAnswer,
  OfferType,
  ProductSearchAnswer,
  PromoBannerRecord,
  SearchParams,
} from '../client/records/search'
import { inBackground } from '../tools/in-background'
import { isBlank } from '../tools/is-blank'
import { LatestOnly } from '../tools/latest-only'
import { sameId } from '../tools/same-id'

/**
 * What a search finds: a store's products, products related to another product, the product with a barcode, or
 * products near a place.
 */
type SearchSubject =
  | string
  | { merchant: string; product: string }
  | { merchant: string; barcode: string }
  | { lat: number; lng: number; merchant?: undefined }

/** The backend's answer with one page of products, or with the product that has the scanned barcode. */
type SearchPageAnswer = ProductSearchAnswer & BarcodeAnswer

/**
 * A product search that is loaded page by page. `getItems` loads a page, `getResults` returns the products.
 */
export class Search {
  /** What to find, like the products of a store. The filters are in `params`. */
  initParams: SearchSubject
  /**
   * The filters and the sort order. A search for related products or for a barcode has only offer types here,
   * like "delivery".
   */
  params: SearchParams | OfferType | OfferType[]
  /**
   * The values by which the shopper can filter the products, like `{ brand: ["…"] }`. Each page of products
   * replaces them by its own values.
   */
  additional_properties: Record<string, string[]> = {}
  promo_banners: PromoBannerRecord[] = []
  /** True once a page without products has loaded. */
  endOfList = false
  /** Products on a page. */
  limit = 20
  /** How many products the next request skips. */
  skip = 0
  /** The products of all loaded pages. */
  items: ProductRecord[] = []
  responses: SearchPageAnswer[] = []
  /** Whether a page is loading. */
  busy = false
  /** Whether the last page failed to load; `errorMsg` has the reason. */
  error = false
  errorMsg: unknown

  /** Resolves when the last requested page has loaded or failed; never rejects. */
  private pageLoad = Promise.resolve()
  private latestPageRequest = new LatestOnly()
  private latestFilterRequest = new LatestOnly()

  constructor(initParams: SearchSubject, params: Search['params'] = {}) {
    if (!initParams) throw new Error('Must Include initParams')
    this.initParams = initParams
    this.params = params
  }

  /** Loads the next page, or waits for the page that is already loading. Resolves to `endOfList`. */
  getItems(params?: Search['params']): Promise<boolean> {
    if (params) this.params = params
    this.searchCall()
    return this.waitForPage()
  }

  /** Starts to load the next page, unless a page is loading or the list has ended. */
  searchCall(): void {
    if (this.busy || this.endOfList) return
    const answer = this.createPageCall().skip(this.skip).limit(this.limit).on()
    this.busy = true
    this.error = false
    this.errorMsg = undefined
    this.pageLoad = this.receivePage(answer, this.limit)
  }

  getResults(): ProductRecord[] {
    return this.items
  }

  lastResponse(): SearchPageAnswer | undefined {
    return this.responses.at(-1)
  }

  getResult(itemId: string): ProductRecord | Record<string, never> {
    // Despite its type, an item may also be a list of products. The id of any of them then finds the list.
    const isWanted = (item: ProductRecord) =>
      [item].flat().some(product => sameId(product.id, itemId))
    return this.items.filter(isWanted).at(-1) ?? {}
  }

  getResultByIndex(index: number): ProductRecord | undefined {
    return this.items[index]
  }

  getErrorMsg(): unknown {
    return this.errorMsg
  }

  getParams(): Search['params'] {
    return this.params
  }

  changeLimit(limit: number): void {
    this.limit = limit
  }

  /**
   * Empties the list, and loads the filter values of one main category, like "wine", or of the whole store.
   */
  reset(views?: string): void {
    this.latestPageRequest.ignorePending()
    this.pageLoad = Promise.resolve()
    this.endOfList = false
    this.items = []
    this.errorMsg = undefined
    this.error = false
    this.busy = false
    this.skip = 0
    inBackground(this.getAllAdditionalProperties({ views: views ? [views] : [] }))
  }

  orderBy(field: string, direction: string): void {
    if (!/^(asc|desc)$/i.test(direction)) throw new Error('Direction Must be ASC or DESC')
    this.reset()
    Object.assign(this.params, { order: `${field} ${direction}` })
    this.searchCall()
  }

  /** Loads the store's filter values into `additional_properties`, and returns them. */
  async getAllAdditionalProperties(params?: SearchParams): Promise<Record<string, string[]>> {
    const { initParams: subject } = this
    const merchantId = typeof subject === 'string' ? subject : subject.merchant
    if (!merchantId) throw new Error('Only a store has filter values.')
    const isLatest = this.latestFilterRequest.start()
    const answer = await orvix().products.getAdditionalProperties(merchantId, { ...params })
    if (!answer.data) throw answer
    const filterValues = answer.data.additional_properties ?? {}
    if (isLatest()) this.additional_properties = filterValues
    return filterValues
  }

  /** Prepares the request for a page of products. It is sent when the caller calls `on()`. */
  private createPageCall(): PagedCall<SearchPageAnswer> {
    const { initParams: subject } = this
    const { products, merchants } = orvix()
    // The backend client writes fields into the record that it gets, so it gets a copy of the filters.
    const filters = () => ({ ...(this.params as SearchParams) })
    const offerType = this.params as OfferType
    if (typeof subject === 'string') return merchants.search(subject, filters())
    if ('product' in subject) return products.related(subject.product, subject.merchant, offerType)
    if ('barcode' in subject) {
      return products.by_barcode(subject.barcode, subject.merchant, offerType)
    }
    return products.search(subject.lat, subject.lng, filters())
  }

  private async receivePage(
    pending: Promise<ApiResult<SearchPageAnswer>>,
    limit: number,
  ): Promise<void> {
    const isLatest = this.latestPageRequest.start()
    const answer = await pending.catch((failure): ApiResult<SearchPageAnswer> => {
      return { result: API_ERROR.unknownError, errors: failure }
    })
    if (!isLatest()) return
    this.busy = false
    if (succeeded(answer)) this.addPage(answer.data ?? {}, limit)
    else {
      this.error = true
      this.errorMsg = isBlank(answer.errors) ? answer.description : answer.errors
    }
  }

  private addPage(page: SearchPageAnswer, limit: number): void {
    if (!page.products?.length) {
      this.endOfList = true
      // The answer to a barcode may have the scanned product, but no similar ones.
      if (page.product || page.in_stock_product) this.responses.push(page)
      return
    }
    this.responses.push(page)
    this.items.push(...page.products.map(productOf))
    this.additional_properties = page.additional_properties ?? {}
    this.promo_banners = page.promo_banners ?? []
    this.skip += limit
  }

  private async waitForPage(): Promise<boolean> {
    let page: Promise<void>
    do {
      page = this.pageLoad
      await page
    } while (page !== this.pageLoad)
    if (this.error) throw this.errorMsg
    return this.endOfList
  }
}
