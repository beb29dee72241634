import { announceChange } from '../tools/changes'
import type { OrderMemory } from './order-memory'
import type { PlacementState } from './placement-texts'

/**
 * Keeps two tabs from placing the same order. While one tab places an order or looks for a lost one, the
 * others refuse to order. If another tab has ordered just before a tap, nothing is ordered, and the shopper
 * is told the number of that order.
 */
export class TabOrders {
  /** The last confirmed order that this tab has noticed, by the key of its `OrderMemory`. */
  private readonly lastSeen = new Map<string, string | undefined>()
  private readonly abandoned = new AbandonedOrders()

  /** Whether an order can be placed now, and if not, why. Screens call this whenever they are drawn. */
  state(memory: OrderMemory): PlacementState {
    this.noticeLastOrder(memory)
    const { openOrder } = memory
    if (!openOrder) return 'ready'
    return this.abandoned.has(memory.key, openOrder.sentAt) ? 'unanswered' : 'elsewhere'
  }

  /** From now on, the orders that were confirmed so far don't count as new to this tab. */
  markOrdersSeen() {
    this.lastSeen.clear()
  }

  /**
   * Returns the last confirmed order that this tab has noticed. The first call notices the current one:
   * orders that are confirmed later are new to this tab.
   */
  private noticeLastOrder(memory: OrderMemory): string | undefined {
    if (!this.lastSeen.has(memory.key)) this.lastSeen.set(memory.key, memory.lastConfirmedId)
    return this.lastSeen.get(memory.key)
  }

  /**
   * Runs `work`, which places an order or looks for a lost one. While another tab does one of the two, `work`
   * isn't run, and `elsewhere` is the answer. `work` can ask for the id of an order that is new to this tab,
   * because another tab has just placed it.
   */
  orderInOneTab<Answer>(
    memory: OrderMemory,
    work: (newOrderId: () => string | undefined) => Promise<Answer>,
    elsewhere: Answer,
  ): Promise<Answer> {
    const seenAtTap = this.noticeLastOrder(memory)
    const newOrderId = () => {
      const { lastConfirmedId } = memory
      if (lastConfirmedId === seenAtTap) return undefined
      this.lastSeen.set(memory.key, lastConfirmedId)
      return lastConfirmedId
    }
    const order = async () => {
      const answer = await work(newOrderId)
      if (memory.openOrder) this.abandoned.add(memory.openOrder.sentAt)
      return answer
    }
    return runInOneTab(memory.key, order, elsewhere)
  }
}

/** Runs `work`, unless another tab is running work with the same key: then the answer is `elsewhere`. */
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
  // Browsers that refuse storage to a frame refuse locks, too: then each tab works by itself.
  const locks = globalThis.navigator?.locks
  await locks?.request(key, { ifAvailable: true }, begin).catch(() => {})
  return answer ?? work()
}

/** Unanswered orders for which no tab waits any more, identified by the time at which they were sent. */
class AbandonedOrders {
  private readonly isAbandoned = new Map<number, boolean>()

  /**
   * Whether no tab waits for the order's answer any more. A waiting tab holds a lock, which the browser frees
   * when the tab is closed. The first call asks for that lock and returns false; screens are drawn again once
   * the lock is free.
   */
  has(key: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.isAbandoned.has(sentAt)) {
      this.isAbandoned.set(sentAt, false)
      const abandon = () => {
        this.add(sentAt)
        announceChange()
      }
      locks.request(key, () => {}).then(abandon, abandon)
    }
    return this.isAbandoned.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.isAbandoned.set(sentAt, true)
  }
}
