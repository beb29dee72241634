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

/** The real one, also for tests that have a clock of their own. */
const later = setTimeout

if (typeof document !== 'undefined') {
  Object.assign(globalThis, {
    ResizeObserver: NothingSeen,
    IntersectionObserver: NothingSeen,
    matchMedia: () => Object.assign(new EventTarget(), { matches: false }),
  })
  Element.prototype.scrollTo = () => {}
  // Only a real browser knows colours by name.
  HTMLCanvasElement.prototype.getContext = () => null
  const begun = new Set<NodeJS.Timeout>()
  const beginning = (work: () => void, ms?: number) => {
    const timer = later(work, ms)
    begun.add(timer)
    return timer
  }
  globalThis.setTimeout = Object.assign(beginning, later)
  afterAll(async () => {
    // Answers that a test has left on their way come before its window goes, and want to be drawn.
    await new Promise<void>(resolve => later(resolve, 30))
    // What was to come later finds no window.
    for (const timer of begun) clearTimeout(timer)
  })
}
