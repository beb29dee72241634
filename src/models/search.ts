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
import { latestOnly } from '../tools/latest-only'
import { sameId } from '../tools/same-id'

/** A store's products, those like another product, those with a barcode, or those near a place. */
type SearchSubject =
  | string
  | { merchant: string; product: string }
  | { merchant: string; barcode: string }
  | { lat: number; lng: number; merchant?: undefined }

type SearchPage = ProductSearchAnswer & BarcodeAnswer

/** A product search that is read page by page. */
export class Search {
  initParams: SearchSubject
  /** Filters; when a product or a barcode is looked for, the offer types instead. */
  params: SearchParams | OfferType | OfferType[]
  /** The filter values of the page that came last, or of the whole store. */
  additional_properties: Record<string, string[]> = {}
  promo_banners: PromoBannerRecord[] = []
  /** Only a page without products tells that there are no more. */
  endOfList = false
  limit = 20
  skip = 0
  items: ProductRecord[] = []
  responses: SearchPage[] = []
  busy = false
  error = false
  errorMsg: unknown

  /** Settles, without failing, when the page asked for last is here. */
  private page = Promise.resolve()
  private pages = latestOnly()
  private facets = latestOnly()

  constructor(initParams: SearchSubject, params: Search['params'] = {}) {
    if (!initParams) throw new Error('Must Include initParams')
    this.initParams = initParams
    this.params = params
  }

  /** Adds the next page, or waits for the one under way; tells whether the list has ended. */
  getItems(params?: Search['params']): Promise<boolean> {
    if (params) this.params = params
    this.searchCall()
    return this.outcome()
  }

  searchCall(): void {
    if (this.busy || this.endOfList) return
    const answer = this.request().skip(this.skip).limit(this.limit).on()
    this.busy = true
    this.error = false
    this.errorMsg = undefined
    this.page = this.receive(answer, this.limit)
  }

  getResults(): ProductRecord[] {
    return this.items
  }

  lastResponse(): SearchPage | undefined {
    return this.responses.at(-1)
  }

  getResult(itemId: string): ProductRecord | Record<string, never> {
    // An item may be a list of products; then any of them will do.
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

  /** Begins anew, with the filter values of one of the store's views or of all. */
  reset(views?: string): void {
    // Whatever is still under way is of no interest any more.
    this.pages()
    this.page = Promise.resolve()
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

  async getAllAdditionalProperties(params?: SearchParams): Promise<Record<string, string[]>> {
    const { initParams: subject } = this
    const merchantId = typeof subject === 'string' ? subject : subject.merchant
    if (!merchantId) throw new Error('Only a store has filter values.')
    const isLatest = this.facets()
    const answer = await orvix().products.getAdditionalProperties(merchantId, { ...params })
    if (!answer.data) throw answer
    const facets = answer.data.additional_properties ?? {}
    if (isLatest()) this.additional_properties = facets
    return facets
  }

  private request(): PagedCall<SearchPage> {
    const { initParams: subject } = this
    const { products, merchants } = orvix()
    // The client writes into the filters it is given: it gets a copy.
    const filters = () => ({ ...(this.params as SearchParams) })
    const offerType = this.params as OfferType
    if (typeof subject === 'string') return merchants.search(subject, filters())
    if ('product' in subject) return products.related(subject.product, subject.merchant, offerType)
    if ('barcode' in subject) {
      return products.by_barcode(subject.barcode, subject.merchant, offerType)
    }
    return products.search(subject.lat, subject.lng, filters())
  }

  private async receive(pending: Promise<ApiResult<SearchPage>>, limit: number): Promise<void> {
    const isLatest = this.pages()
    const answer = await pending.catch((failure): ApiResult<SearchPage> => {
      return { result: API_ERROR.unknownError, errors: failure }
    })
    if (!isLatest()) return
    this.busy = false
    if (succeeded(answer)) this.add(answer.data ?? {}, limit)
    else {
      this.error = true
      this.errorMsg = isBlank(answer.errors) ? answer.description : answer.errors
    }
  }

  private add(page: SearchPage, limit: number): void {
    if (!page.products?.length) {
      this.endOfList = true
      // A scanned product may come without any that are like it.
      if (page.product || page.in_stock_product) this.responses.push(page)
      return
    }
    this.responses.push(page)
    this.items.push(...page.products.map(productOf))
    this.additional_properties = page.additional_properties ?? {}
    this.promo_banners = page.promo_banners ?? []
    this.skip += limit
  }

  private async outcome(): Promise<boolean> {
    let page: Promise<void>
    do {
      page = this.page
      await page
    } while (page !== this.page)
    if (this.error) throw this.errorMsg
    return this.endOfList
  }
}
