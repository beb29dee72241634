/**
 * If the page still runs after this time, the shopper has not left it. The time is this long because the next
 * page of a slow site may take as long to load.
 */
const LEAVING_TIMEOUT_MS = 30_000

/**
 * Recognises requests that fail only because the shopper leaves the page.
 *
 * Firefox aborts a page's requests as soon as the page is being left, while its scripts still run for a
 * moment. These scripts would take an aborted order for a lost one and start to look for it, although the
 * next page will look for the order anyway. So such a failure is held back until the page is gone. If the
 * page stays after all, as after a tap on a phone number, the failure is reported late.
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
