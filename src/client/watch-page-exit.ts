/**
 * In ms. If the page still runs after this time, the shopper has not left it. The time is this long because
 * the next page of a slow site may take as long to load.
 */
const LEAVING_TIMEOUT_MS = 30_000

/**
 * Recognises requests that fail only because the shopper leaves the page.
 *
 * Firefox aborts a page's requests as soon as the page is being left, while its scripts still run for a
 * moment. The scripts would think that an aborted order got lost, and look for it, which the next page does.
 * So such a failure is held back until the page is gone. If the page stays after all, as after a tap on a
 * phone number, the failure is reported late.
 */
export function watchPageExit() {
  let leftAt = Number.NEGATIVE_INFINITY
  const leave = () => {
    leftAt = Date.now()
  }
  // To be removed with `stop` as soon as no request is pending: with such a listener Firefox can't restore
  // the page on "back".
  globalThis.addEventListener?.('beforeunload', leave)
  return {
    async waitIfLeaving() {
      const wait = leftAt + LEAVING_TIMEOUT_MS - Date.now()
      if (wait > 0) await new Promise(resolve => setTimeout(resolve, wait))
    },
    stop: () => globalThis.removeEventListener?.('beforeunload', leave),
  }
}
