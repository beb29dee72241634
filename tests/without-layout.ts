/**
 * Runs before each file of unit tests. Their simulated browser, jsdom, has no layout. This file replaces
 * browser functions that need one, like scrolling.
 */

import { afterAll, vi } from 'vitest'

/** Replaces the browser's observers of size and visibility. It never reports a change. */
class IdleObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
}

/** On a busy machine, the usual timeout of `vi.waitFor`, one second, is too short. */
const { waitFor } = vi
vi.waitFor = (check, options = 20_000) => waitFor(check, options)

const OPEN_REQUESTS_TIMEOUT_MS = 3000

/** The real timer, which still runs when a test has installed fake ones. */
const realSetTimeout = setTimeout

if (typeof document !== 'undefined') {
  Object.assign(globalThis, {
    ResizeObserver: IdleObserver,
    IntersectionObserver: IdleObserver,
    visualViewport: new EventTarget(),
    matchMedia: () => Object.assign(new EventTarget(), { matches: false }),
  })
  Element.prototype.scrollTo = () => {}
  // jsdom has no canvas. Our code that reads colours with a canvas also works without one.
  HTMLCanvasElement.prototype.getContext = () => null
  cleanUpAfterTests()
}

/**
 * Waits for open requests and cancels open timers at the end of a test file. Their callbacks would
 * fail later, when the file's window has been removed.
 */
function cleanUpAfterTests() {
  const { fetch } = globalThis
  const timers = new Set<NodeJS.Timeout>()
  let unanswered = 0
  globalThis.setTimeout = Object.assign((...args: Parameters<typeof realSetTimeout>) => {
    const timer = realSetTimeout(...args)
    timers.add(timer)
    return timer
  }, realSetTimeout)
  globalThis.fetch = (...args) => {
    unanswered++
    return fetch(...args).finally(() => unanswered--)
  }
  afterAll(async () => {
    const end = Date.now() + OPEN_REQUESTS_TIMEOUT_MS
    // After an answer, the page is drawn again a moment later, and may then send another request.
    do await new Promise<void>(resolve => realSetTimeout(resolve, 30))
    while (unanswered && Date.now() < end)
    for (const timer of timers) clearTimeout(timer)
  })
}
