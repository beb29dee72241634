import { type ApiResult, succeeded } from '../client/api-result'
import type { PagedCall } from '../client/paged-call'

type Parser<Data, Entry> = (
  data: Data | undefined,
  scroller: SkippableScroller<Data, Entry>,
) => Entry[] | null | undefined

/** A list that grows page by page as the shopper scrolls down. Another query takes a new one. */
export class SkippableScroller<Data, Entry> {
  readonly results: Entry[] = []
  readonly limit: number
  /** How many the backend is to skip: while a page is parsed, where that page begins. */
  skip: number
  private moreResults = true
  private callInProgress = false
  private unanswered = false
  private readonly listeners: Partial<Record<'fetching' | 'done' | 'error', () => void>> = {}

  constructor(
    private readonly skippable: PagedCall<Data>,
    private readonly parser: Parser<Data, Entry> = data => data as Entry[] | undefined,
    skip?: number,
    limit?: number,
  ) {
    this.skip = skip || 0
    this.limit = limit || 20
    skippable.limit(this.limit)
  }

  /** Does nothing while a page is on its way, or when there are no more. */
  async fetchResults(): Promise<void> {
    if (this.callInProgress || !this.moreResults) return
    this.callInProgress = true
    this.unanswered = false
    this.listeners.fetching?.()
    let isRefused = false
    try {
      const answer = await this.skippable.skip(this.skip).on()
      isRefused = !this.take(answer)
    } catch {
      // The same page is asked for again the next time.
      this.unanswered = true
    }
    this.callInProgress = false
    this.listeners.done?.()
    if (isRefused) this.listeners.error?.()
  }

  getResults(): readonly Entry[] {
    return this.results
  }

  hasResults(): boolean {
    return this.results.length > 0
  }

  hasMoreResults(): boolean {
    return this.moreResults
  }

  hasNoResults(): boolean {
    return !this.moreResults && !this.hasResults()
  }

  isCallInProgress(): boolean {
    return this.callInProgress
  }

  /** Whether the last page asked for got lost on its way. */
  isUnanswered(): boolean {
    return this.unanswered
  }

  onFetching(callback: () => void) {
    this.listeners.fetching = callback
  }

  onDoneFetching(callback: () => void) {
    this.listeners.done = callback
  }

  onErrorFetching(callback: () => void) {
    this.listeners.error = callback
  }

  /** A page that is refused, or that makes no sense, ends the list. */
  private take(answer: ApiResult<Data>): boolean {
    this.moreResults = false
    try {
      if (!succeeded(answer)) throw answer.description
      const page = this.parser(answer.data, this) ?? []
      this.results.push(...page)
      this.skip += this.limit
      this.moreResults = page.length + (answer.gaps ?? 0) >= this.limit
      return true
    } catch (reason) {
      console.error('We failed fetching more data from the system.', reason)
      return false
    }
  }
}
