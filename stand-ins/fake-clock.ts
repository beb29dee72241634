import { vi } from 'vitest'

interface Timer {
  /** When the timer is due, by the fake clock, in ms. */
  dueAt: number
  work: () => void
}

/**
 * Replaces the timers, so that a test can let hours pass in a moment. Vitest's own fake timers take a
 * real millisecond for each timer, too long for tests that run thousands of simulated hours.
 */
export class FakeClock {
  now = 0
  #timers: Timer[] = []

  constructor() {
    vi.stubGlobal('setTimeout', (work: () => void, milliseconds = 0) => {
      const timer = { dueAt: this.now + milliseconds, work }
      this.#timers.push(timer)
      return timer
    })
    vi.stubGlobal('clearTimeout', (timer?: Timer) => {
      this.#timers = this.#timers.filter(other => other !== timer)
    })
  }

  async advance(milliseconds: number): Promise<void> {
    const end = this.now + milliseconds
    await promisesSettled()
    for (;;) {
      const [next] = this.#timers.sort((a, b) => a.dueAt - b.dueAt)
      if (!next || next.dueAt > end) break
      this.#timers.shift()
      this.now = next.dueAt
      next.work()
      await promisesSettled()
    }
    this.now = end
  }

  /** Cancels all timers, as leaving a page does. */
  dropTimers(): void {
    this.#timers = []
  }
}

/** Resolves when all promise callbacks that were due have run. */
const promisesSettled = () => new Promise(resolve => setImmediate(resolve))
