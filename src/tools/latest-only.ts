/**
 * Tells which of several requests of the same kind is the latest, so that a slow answer doesn't replace a newer
 * one:
 *
 *     private readonly latestSearch = new LatestOnly()
 *
 *     const isLatest = this.latestSearch.start()
 *     const products = await search(text)
 *     if (isLatest()) this.products = products
 */
export class LatestOnly {
  private newest = 0

  /**
   * Call this when a request starts. The returned function tells whether that request is still the latest.
   */
  start(): () => boolean {
    const request = ++this.newest
    return () => request === this.newest
  }

  /** Makes all pending requests outdated, so that their answers are ignored. */
  ignorePending() {
    this.newest++
  }
}
