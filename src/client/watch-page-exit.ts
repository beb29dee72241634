/** A slow site's next page may take so long to come. */
const LEFT_WITHIN = 30_000

/**
 * Firefox ends a page's requests as soon as the page is being left, and lets its scripts go on for a
 * moment: they would look for an order whose answer is the next page's to tell. So a failure waits
 * until the page has gone, or is still there after all, as with a link to a phone number.
 */
export function watchPageExit() {
  let leftAt = Number.NEGATIVE_INFINITY
  const leave = () => {
    leftAt = Date.now()
  }
  // Only for as long as somebody waits: Firefox brings no page back that listens for this.
  globalThis.addEventListener?.('beforeunload', leave)
  return {
    async stays() {
      const wait = leftAt + LEFT_WITHIN - Date.now()
      if (wait > 0) await new Promise(resolve => setTimeout(resolve, wait))
    },
    end: () => globalThis.removeEventListener?.('beforeunload', leave),
  }
}
