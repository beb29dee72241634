import { announceChange } from '../tools/changes'
import type { OrderMemory } from './order-memory'
import type { PlacementState } from './placement-texts'

/** What one tab knows of a shopper's orders, while she may order the same in another one. */
export class TabOrders {
  /** The newest order of which this tab knows, by the key of its memory. */
  private readonly known = new Map<string, string | undefined>()
  private readonly left = new LeftOrders()

  /** For a screen to read whenever it is drawn. */
  state(memory: OrderMemory): PlacementState {
    this.knownOf(memory)
    const { openOrder } = memory
    if (!openOrder) return 'ready'
    return this.left.has(memory.key, openOrder.sentAt) ? 'unanswered' : 'elsewhere'
  }

  /** Whatever was ordered by now is no news for this tab. */
  markOrdersSeen() {
    this.known.clear()
  }

  private knownOf(memory: OrderMemory): string | undefined {
    if (!this.known.has(memory.key)) this.known.set(memory.key, memory.lastConfirmedId)
    return this.known.get(memory.key)
  }

  /**
   * Orders, or looks for an order, unless another tab is at it. `work` can ask for the order that
   * another tab has placed so shortly before the tap that this one could not know.
   */
  orderInOneTab<Answer>(
    memory: OrderMemory,
    work: (news: () => string | undefined) => Promise<Answer>,
    elsewhere: Answer,
  ): Promise<Answer> {
    const known = this.knownOf(memory)
    const news = () => {
      const { lastConfirmedId } = memory
      if (lastConfirmedId === known) return undefined
      this.known.set(memory.key, lastConfirmedId)
      return lastConfirmedId
    }
    const settle = async () => {
      const answer = await work(news)
      if (memory.openOrder) this.left.add(memory.openOrder.sentAt)
      return answer
    }
    return runInOneTab(memory.key, settle, elsewhere)
  }
}

/** When another tab is at the same, as at an order that stands in both, it only answers `elsewhere`. */
export async function runInOneTab<Answer>(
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
class LeftOrders {
  private readonly left = new Map<number, boolean>()

  /** For a screen to read. A tab holds its lock for as long as it waits, and loses it when closed. */
  has(key: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.left.has(sentAt)) {
      this.left.set(sentAt, false)
      const leave = () => {
        this.add(sentAt)
        announceChange()
      }
      locks.request(key, () => {}).then(leave, leave)
    }
    return this.left.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.left.set(sentAt, true)
  }
}
