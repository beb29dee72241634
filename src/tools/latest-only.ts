/**
 * Returns a function to call when a request starts. That call returns a second function, which tells whether
 * the request is still the latest one. So a slow answer doesn't replace a newer one:
 *
 *     private readonly startLatest = latestOnly()
 *
 *     const isLatest = this.startLatest()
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
