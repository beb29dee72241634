/**
 * If the page still runs this long after its "beforeunload" event, the shopper has not left it. On a slow
 * site, the old page can run for many seconds until the next page loads.
 */
const LEAVING_TIMEOUT_MS = 30_000

/**
 * Watches whether the shopper leaves the page while a request is pending. If the request fails, the caller
 * waits for `waitIfLeaving` before it reports the failure.
 *
 * Firefox aborts requests when the shopper leaves, while the page's scripts still run. The next page
 * then finds out what became of an aborted order. This page waits, so that it doesn't do the same.
 */
export function watchPageExit() {
  let leftAt = Number.NEGATIVE_INFINITY
  const leave = () => {
    leftAt = Date.now()
  }
  // This listener has to be removed with `stop` as soon as the request has ended: while a page has such a
  // listener, Firefox can't restore the page when the shopper goes back to it.
  globalThis.addEventListener?.('beforeunload', leave)
  return {
    async waitIfLeaving() {
      const wait = leftAt + LEAVING_TIMEOUT_MS - Date.now()
      if (wait > 0) await new Promise(resolve => setTimeout(resolve, wait))
    },
    stop: () => globalThis.removeEventListener?.('beforeunload', leave),
  }
}
