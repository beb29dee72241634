import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { SearchPreview as Answer, OfferType } from '../../client/records/search'
import { latestOnly } from '../../tools/latest-only'

/** One of an answer's keywords: it stands for a search of its own. */
export type PreviewKeyword = NonNullable<Answer['keywords']>[number]

/** What a store, or the stores around a place, have for a text that is still being typed. */
export class SearchPreview {
  /** What was asked last. The results may still be those of fewer letters. */
  text = ''
  results?: Required<Answer>
  isLoading = false
  /** What to tell the shopper instead of results. */
  failure?: string
  private readonly questions = latestOnly()

  get count(): number {
    const { products = [], keywords = [] } = this.results ?? {}
    return products.length + keywords.length
  }

  get isEmpty(): boolean {
    return Boolean(this.results) && !this.count
  }

  reset() {
    this.questions()
    this.text = ''
    this.results = undefined
    this.failure = undefined
    this.isLoading = false
  }

  async search(where: string | { lat: number; lng: number }, offer_type: OfferType, text: string) {
    const isLatest = this.questions()
    this.text = text
    this.isLoading = true
    let results: SearchPreview['results']
    let failure: string | undefined
    try {
      const answer = await orvix().products.searchPreview(where, { offer_type, text })
      results = { products: answer?.products ?? [], keywords: answer?.keywords ?? [] }
    } catch (reason) {
      console.error('Error getting results:', reason)
      failure = failureText(reason)
    }
    if (isLatest()) Object.assign(this, { results, failure, isLoading: false })
  }
}
