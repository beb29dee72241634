import { failureCode, failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { ProductRecord } from '../../client/records/product'
import type { SearchPreview as Answer, OfferType } from '../../client/records/search'
import { LatestOnly } from '../../tools/latest-only'

/** A suggested search: its text, and the parameters of the search. */
export type PreviewKeyword = Required<NonNullable<Answer['keywords']>[number]>

/** Finds products and suggested searches while the shopper types, at one store or around a place. */
export class SearchPreview {
  /** The text of the last search. While that search loads, `results` belongs to the text before. */
  searchedText = ''
  results?: { products: ProductRecord[]; keywords: PreviewKeyword[] }
  isLoading = false
  failure?: string
  private readonly latestRequest = new LatestOnly()

  get resultCount(): number {
    const { products = [], keywords = [] } = this.results ?? {}
    return products.length + keywords.length
  }

  get isEmpty(): boolean {
    return Boolean(this.results) && !this.resultCount
  }

  reset() {
    this.latestRequest.ignorePending()
    this.searchedText = ''
    this.results = undefined
    this.failure = undefined
    this.isLoading = false
  }

  async search(where: string | { lat: number; lng: number }, offer_type: OfferType, text: string) {
    const isLatest = this.latestRequest.start()
    this.searchedText = text
    this.isLoading = true
    let results: SearchPreview['results']
    let failure: string | undefined
    try {
      const answer = await orvix().products.searchPreview(where, { offer_type, text })
      const keywords = (answer?.keywords ?? []).map(({ name, params = { text: name } }) => ({
        name,
        params,
      }))
      results = { products: answer?.products ?? [], keywords }
    } catch (reason) {
      console.error('Error getting results:', failureCode(reason))
      failure = failureText(reason)
    }
    if (isLatest()) Object.assign(this, { results, failure, isLoading: false })
  }
}
