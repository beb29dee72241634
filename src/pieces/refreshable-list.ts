import { succeeded } from '../client/api-result'
import { LatestOnly } from '../tools/latest-only'
import { SkippableScroller } from './skippable-scroller'

/** A list that loads page by page, and whose first page can get new entries while the shopper sees the list. */
export class RefreshableList<Data, Entry> extends SkippableScroller<Data, Entry> {
  private readonly latestRefresh = new LatestOnly()

  /** Loads the next page. If there are new entries since the last page, this one begins with entries of that page. */
  override async fetchResults(): Promise<void> {
    await super.fetchResults()
    this.replaceResults(this.results)
  }

  /**
   * Loads the first page again. The entries of further pages stay, so that the shopper keeps their place in a long
   * list. If the request fails, the whole list stays as it is.
   */
  async refresh(): Promise<void> {
    const { results } = this
    if (!results.length) {
      this.moreResults = true
      return this.fetchResults()
    }
    const isLatest = this.latestRefresh.start()
    const answer = await this.skippable
      .skip(0)
      .on()
      .catch(() => undefined)
    if (!answer || !succeeded(answer) || !isLatest()) return
    const page = this.parser(answer.data, this) ?? []
    const isFull = this.isFullPage(page, answer)
    const lastId = idOf(page.at(-1))
    const knownCount = isFull ? results.findIndex(entry => idOf(entry) === lastId) + 1 : 0
    // The old list goes on where the new page ends. Without a common entry, entries between the two could be missing.
    const furtherEntries = knownCount ? results.slice(knownCount) : []
    if (!knownCount) this.moreResults = isFull
    this.replaceResults([...page, ...furtherEntries])
  }

  /** Shows each entry once. The next page is requested from the end of this list. */
  private replaceResults(entries: readonly Entry[]) {
    const { results } = this
    const byId = new Map(entries.map(entry => [idOf(entry), entry]))
    results.splice(0, results.length, ...byId.values())
    this.skip = results.length
  }
}

/** Tells entries apart. Some records have no id, and are compared by their content. */
function idOf(entry: unknown): unknown {
  return Object(entry).id ?? JSON.stringify(entry)
}
