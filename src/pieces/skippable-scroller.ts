import { type ApiResult, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import type { PagedCall } from '../client/paged-call'

type Parser<Data, Entry> = (
  data: Data | undefined,
  scroller: SkippableScroller<Data, Entry>,
) => Entry[] | null | undefined

/**
 * A list that loads page by page. Each page comes from the same backend call, which skips the entries
 * loaded before.
 */
export class SkippableScroller<Data, Entry> {
  readonly results: Entry[] = []
  /** How many entries a full page has. */
  readonly limit: number
  /** How many entries the next request skips. While a page is parsed, this is the index of its first entry. */
  skip: number
  protected moreResults = true
  private callInProgress = false
  private failure?: { reason: unknown }
  /** Each event has one listener: a new one replaces the last. */
  private readonly listeners: Partial<Record<'fetching' | 'done' | 'error', () => void>> = {}

  constructor(
    /** The backend call that loads a page. */
    protected readonly skippable: PagedCall<Data>,
    protected readonly parser: Parser<Data, Entry> = data => data as Entry[] | undefined,
    skip?: number,
    limit?: number,
  ) {
    this.skip = skip || 0
    this.limit = limit || 20
    skippable.limit(this.limit)
  }

  /** Loads the next page. Does nothing while a page is loading, after the last page, or after a refusal. */
  async fetchResults(): Promise<void> {
    if (this.callInProgress || !this.moreResults) return
    this.callInProgress = true
    this.failure = undefined
    this.listeners.fetching?.()
    try {
      const answer = await this.skippable.skip(this.skip).on()
      // Stays false if `addPage` throws: after a refusal, no further page is requested.
      this.moreResults = false
      this.addPage(answer)
    } catch (reason) {
      // After a lost connection, `moreResults` is still true: the next call requests the same page again.
      this.failure = { reason }
      if (!this.moreResults)
        console.error('We failed fetching more data from the system.', this.getFailureText())
    }
    this.callInProgress = false
    this.listeners.done?.()
    if (this.failure && !this.moreResults) this.listeners.error?.()
  }

  /** Requests a failed page again, even if the backend has refused it before. */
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

  /** Whether the list is empty and nothing more will load. */
  hasNoResults(): boolean {
    return !this.moreResults && !this.hasResults()
  }

  isCallInProgress(): boolean {
    return this.callInProgress
  }

  /** Whether the latest request was refused, got no answer, or got one that couldn't be parsed. */
  hasFailed(): boolean {
    return this.failure !== undefined
  }

  /** Why the latest request failed, in words for the shopper. */
  getFailureText(): string {
    return failureText(this.failure?.reason)
  }

  onFetching(callback: () => void) {
    this.listeners.fetching = callback
  }

  /** `callback` runs after each request, also after a failed one. */
  onDoneFetching(callback: () => void) {
    this.listeners.done = callback
  }

  /** `callback` runs if a page was refused or couldn't be read, but not after a lost connection. */
  onErrorFetching(callback: () => void) {
    this.listeners.error = callback
  }

  private addPage(answer: ApiResult<Data>) {
    if (!succeeded(answer)) throw answer
    const page = this.parser(answer.data, this) ?? []
    this.results.push(...page)
    this.skip += this.limit
    this.moreResults = this.isFullPage(page, answer)
  }

  /** The last page isn't full. `gaps` is the number of empty entries that were removed from the answer. */
  protected isFullPage({ length }: Entry[], { gaps = 0 }: ApiResult<Data>): boolean {
    return length + gaps >= this.limit
  }
}
