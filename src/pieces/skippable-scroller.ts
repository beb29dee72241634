import { type ApiResult, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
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
  private failure?: { reason: unknown }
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
    this.failure = undefined
    this.listeners.fetching?.()
    try {
      const answer = await this.skippable.skip(this.skip).on()
      // A page that is refused, or that makes no sense, ends the list.
      this.moreResults = false
      this.take(answer)
    } catch (reason) {
      // One that got lost is asked for again the next time.
      this.failure = { reason }
      if (!this.moreResults)
        console.error('We failed fetching more data from the system.', this.getReason())
    }
    this.callInProgress = false
    this.listeners.done?.()
    if (this.failure && !this.moreResults) this.listeners.error?.()
  }

  /** Asks once more for a page that did not come, also where a refusal has ended the list. */
  tryAgain(): Promise<void> {
    this.moreResults ||= this.hasFailed()
    return this.fetchResults()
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

  /** Whether the page asked for last was refused, or got lost on its way. */
  hasFailed(): boolean {
    return this.failure !== undefined
  }

  /** In words for the shopper. */
  getReason(): string {
    return failureText(this.failure?.reason)
  }

  /** Like the next two, it has one listener, the last that was given. */
  onFetching(callback: () => void) {
    this.listeners.fetching = callback
  }

  /** Also after a page that did not come. */
  onDoneFetching(callback: () => void) {
    this.listeners.done = callback
  }

  /** The list has ended with a page that was refused. */
  onErrorFetching(callback: () => void) {
    this.listeners.error = callback
  }

  private take(answer: ApiResult<Data>) {
    if (!succeeded(answer)) throw answer
    const page = this.parser(answer.data, this) ?? []
    this.results.push(...page)
    this.skip += this.limit
    this.moreResults = page.length + (answer.gaps ?? 0) >= this.limit
  }
}
