import { succeeded } from '../client/api-result'
import { LatestOnly } from '../tools/latest-only'
import { SkippableScroller } from './skippable-scroller'

/** A list that loads page by page, and whose first page can get new entries while the shopper sees the list. */
export class RefreshableList<Data, Entry> extends SkippableScroller<Data, Entry> {
  private readonly latestRefresh = new LatestOnly()

  /**
   * Loads the next page. If the list has new entries at its top since then, the page begins with entries that are here
   * already. They show only once.
   */
  override async fetchResults(): Promise<void> {
    await super.fetchResults()
    this.replaceResults(this.results)
  }

  /**
   * Loads the first page again. If it overlaps with the old list, the entries of further pages stay, so that the
   * shopper keeps their place. If the request fails, the whole list stays as it is.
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
    const replacedCount = isFull ? results.findIndex(entry => idOf(entry) === lastId) + 1 : 0
    // The old list goes on where the new page ends. If the two have no entry in common, there may be others between
    // them: then the old entries go, and load again with the next pages.
    const furtherEntries = replacedCount ? results.slice(replacedCount) : []
    if (!replacedCount) this.moreResults = isFull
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
