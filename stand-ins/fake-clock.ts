import { vi } from 'vitest'

interface Timer {
  at: number
  work: () => void
}

/**
 * Lets hours pass in a moment, for tests that go through thousands of them: Vitest's own fake
 * timers take a real millisecond for each timer that is due.
 */
export class FakeClock {
  now = 0
  #timers: Timer[] = []

  constructor() {
    vi.stubGlobal('setTimeout', (work: () => void, milliseconds = 0) => {
      const timer = { at: this.now + milliseconds, work }
      this.#timers.push(timer)
      return timer
    })
    vi.stubGlobal('clearTimeout', (timer?: Timer) => {
      this.#timers = this.#timers.filter(other => other !== timer)
    })
  }

  async advance(milliseconds: number): Promise<void> {
    const end = this.now + milliseconds
    await settled()
    for (;;) {
      const [next] = this.#timers.sort((a, b) => a.at - b.at)
      if (!next || next.at > end) break
      this.#timers.shift()
      this.now = next.at
      next.work()
      await settled()
    }
    this.now = end
  }

  /** Cancels all timers, as leaving a page does. */
  dropTimers(): void {
    this.#timers = []
  }
}

/** Resolves when all promise callbacks that were due have run. */
const settled = () => new Promise(resolve => setImmediate(resolve))
