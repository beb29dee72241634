import { changed } from '../tools/changes'

/**
 * The same order may stand in another tab, where somebody has just tapped as well: then nothing is
 * done here but to answer `elsewhere`.
 */
export async function inOneTab<Answer>(
  key: string,
  work: () => Promise<Answer>,
  elsewhere: Answer,
): Promise<Answer> {
  let answer: Promise<Answer> | undefined
  const begin = (lock: Lock | null) => {
    answer = lock ? work() : Promise.resolve(elsewhere)
    return answer
  }
  // Browsers that refuse storage to a frame refuse this, too: there each tab is alone.
  const locks = globalThis.navigator?.locks
  await locks?.request(key, { ifAvailable: true }, begin).catch(() => {})
  return answer ?? work()
}

/** Tells of orders without an answer, by when they were sent, whether any tab still waits for it. */
export class LeftOrders {
  readonly #left = new Map<number, boolean>()

  /** For a screen to read. A tab holds its lock for as long as it waits, and loses it when closed. */
  has(key: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.#left.has(sentAt)) {
      this.#left.set(sentAt, false)
      const leave = () => {
        this.add(sentAt)
        changed()
      }
      locks.request(key, () => {}).then(leave, leave)
    }
    return this.#left.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.#left.set(sentAt, true)
  }
}
