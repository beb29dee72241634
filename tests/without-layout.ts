import { afterAll, vi } from 'vitest'

/**
 * What the unit tests' document lacks because it lays nothing out: there, nothing is ever resized,
 * scrolled, painted or in sight, and nobody has asked for anything of the screen.
 */
class NothingSeen {
  observe() {}
  unobserve() {}
  disconnect() {}
}

/** A busy machine takes its time: by itself this waits a second. */
const { waitFor } = vi
vi.waitFor = (check, options = 20_000) => waitFor(check, options)

/** For an answer that never comes, in ms. */
const LONGEST_WAIT = 3000

/** The real one, also for tests that have a clock of their own. */
const later = setTimeout

if (typeof document !== 'undefined') {
  Object.assign(globalThis, {
    ResizeObserver: NothingSeen,
    IntersectionObserver: NothingSeen,
    visualViewport: new EventTarget(),
    matchMedia: () => Object.assign(new EventTarget(), { matches: false }),
  })
  Element.prototype.scrollTo = () => {}
  // Only a real browser knows colours by name.
  HTMLCanvasElement.prototype.getContext = () => null
  holdLeftovers()
}

/** What a test has left on its way, and left for later, finds no window once that has gone. */
function holdLeftovers() {
  const { fetch } = globalThis
  const timers = new Set<NodeJS.Timeout>()
  let unanswered = 0
  globalThis.setTimeout = Object.assign((...what: Parameters<typeof later>) => {
    const timer = later(...what)
    timers.add(timer)
    return timer
  }, later)
  globalThis.fetch = (...what) => {
    unanswered++
    return fetch(...what).finally(() => unanswered--)
  }
  afterAll(async () => {
    const end = Date.now() + LONGEST_WAIT
    // Answers want to be drawn, and may lead to the next question.
    do await new Promise<void>(resolve => later(resolve, 30))
    while (unanswered && Date.now() < end)
    for (const timer of timers) clearTimeout(timer)
  })
}
