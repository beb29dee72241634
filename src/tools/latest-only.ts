/**
 * Tells whether a request is still the latest one, so that a slow answer doesn't replace a newer one:
 *
 *     private readonly searches = latestOnly()
 *
 *     const isLatest = this.searches()
 *     const products = await search(text)
 *     if (isLatest()) this.products = products
 */
export function latestOnly(): () => () => boolean {
  let newest = 0
  return () => {
    const request = ++newest
    return () => request === newest
  }
}
