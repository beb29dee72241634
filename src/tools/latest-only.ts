/**
 * Only the newest request's answer counts: whoever asks again takes the word from those before.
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
