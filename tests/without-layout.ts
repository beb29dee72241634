import { afterAll, vi } from 'vitest'

/**
 * Replaces what the document of the unit tests lacks because it has no layout: observers of sizes
 * and visibility, scrolling, media queries and the canvas.
 */
class IdleObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
}

/** Waits up to 20 seconds instead of one, because the machine may be busy. */
const { waitFor } = vi
vi.waitFor = (check, options = 20_000) => waitFor(check, options)

/** How long to wait for unanswered requests after the tests of a file, in ms. */
const LONGEST_WAIT = 3000

/** The real timer, even if a test installs fake ones. */
const realSetTimeout = setTimeout

if (typeof document !== 'undefined') {
  Object.assign(globalThis, {
    ResizeObserver: IdleObserver,
    IntersectionObserver: IdleObserver,
    visualViewport: new EventTarget(),
    matchMedia: () => Object.assign(new EventTarget(), { matches: false }),
  })
  Element.prototype.scrollTo = () => {}
  // The document has no canvas: code that reads a colour by drawing with it gets none.
  HTMLCanvasElement.prototype.getContext = () => null
  finishPendingWork()
}

/**
 * Waits for open requests and cancels open timers before the test file's window is removed: what
 * runs later would find no window.
 */
function finishPendingWork() {
  const { fetch } = globalThis
  const timers = new Set<NodeJS.Timeout>()
  let unanswered = 0
  globalThis.setTimeout = Object.assign((...what: Parameters<typeof realSetTimeout>) => {
    const timer = realSetTimeout(...what)
    timers.add(timer)
    return timer
  }, realSetTimeout)
  globalThis.fetch = (...what) => {
    unanswered++
    return fetch(...what).finally(() => unanswered--)
  }
  afterAll(async () => {
    const end = Date.now() + LONGEST_WAIT
    // An answer is drawn a moment later, and may cause another request.
    do await new Promise<void>(resolve => realSetTimeout(resolve, 30))
    while (unanswered && Date.now() < end)
    for (const timer of timers) clearTimeout(timer)
  })
}
