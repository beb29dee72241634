/** In ms: a slow site's next page may take this long to load. */
const LEFT_WITHIN = 30_000

/**
 * For requests that fail because the shopper leaves the page.
 *
 * Firefox aborts a page's requests as soon as the page is being left, while its scripts still run for a
 * moment. They would take an aborted order for a lost one and look for it, which is the next page's task.
 * So such a failure is held back until the page is gone. If the page stays after all, as after a tap on a
 * phone number, the failure is reported late.
 */
export function watchPageExit() {
  let leftAt = Number.NEGATIVE_INFINITY
  const leave = () => {
    leftAt = Date.now()
  }
  // Only while a request is pending: with such a listener Firefox can't restore the page on "back".
  globalThis.addEventListener?.('beforeunload', leave)
  return {
    async waitIfLeaving() {
      const wait = leftAt + LEFT_WITHIN - Date.now()
      if (wait > 0) await new Promise(resolve => setTimeout(resolve, wait))
    },
    stop: () => globalThis.removeEventListener?.('beforeunload', leave),
  }
}
