import { announceChange } from '../tools/changes'
import type { OrderingState } from './last-order-texts'
import type { OrderMemory } from './order-memory'

/**
 * Lets only one tab at a time send an order or look for one. If the shopper has just ordered in another tab, the next
 * order of this tab is refused once: its cart may still have the same bottles. The shopper reads the number of the other
 * order.
 */
export class OrderLock {
  /**
   * The id of the shopper's last order that this tab knows, by `OrderMemory.key`. All tabs store the id of a new order
   * on the device. If the stored id is another one, a different tab has placed an order.
   */
  private readonly lastKnownOrderIds = new Map<string, string | undefined>()
  private readonly abandonedOrders = new AbandonedOrders()

  getOrderingState(memory: OrderMemory): OrderingState {
    this.getOrSetLastKnownOrderId(memory)
    const { unansweredOrder } = memory
    if (!unansweredOrder) return 'ready'
    return this.abandonedOrders.checkIfAbandoned(memory.key, unansweredOrder.sentAt)
      ? 'unanswered'
      : 'in another tab'
  }

  /** After this call, this tab's next order isn't refused because of orders that other tabs have placed so far. */
  acknowledgeOrders() {
    this.lastKnownOrderIds.clear()
  }

  /** The first call reads the id from the device and remembers it. */
  private getOrSetLastKnownOrderId(memory: OrderMemory): string | undefined {
    if (!this.lastKnownOrderIds.has(memory.key))
      this.lastKnownOrderIds.set(memory.key, memory.lastConfirmedId)
    return this.lastKnownOrderIds.get(memory.key)
  }

  /**
   * Runs `work`, which sends an order or looks for one. If another tab is doing so, returns `answerIfBusy` instead.
   *
   * `work` gets a function that returns the id of an order that another tab has placed since this tab's last one, if
   * there is such an order.
   */
  runIfFree<Answer>(
    memory: OrderMemory,
    work: (findOtherTabsOrderId: () => string | undefined) => Promise<Answer>,
    answerIfBusy: Answer,
  ): Promise<Answer> {
    const lastIdAtTap = this.getOrSetLastKnownOrderId(memory)
    const findOtherTabsOrderId = () => {
      const { lastConfirmedId } = memory
      if (lastConfirmedId === lastIdAtTap) return undefined
      this.lastKnownOrderIds.set(memory.key, lastConfirmedId)
      return lastConfirmedId
    }
    const order = async () => {
      const answer = await work(findOtherTabsOrderId)
      if (memory.unansweredOrder) this.abandonedOrders.add(memory.unansweredOrder.sentAt)
      return answer
    }
    return runInOneTab(memory.key, order, answerIfBusy)
  }
}

/** Runs `work` and returns its answer. If another tab is running work with the same key, returns `answerIfBusy`. */
export async function runInOneTab<Answer>(
  key: string,
  work: () => Promise<Answer>,
  answerIfBusy: Answer,
): Promise<Answer> {
  let answer: Promise<Answer> | undefined
  const begin = (lock: Lock | null) => {
    answer = lock ? work() : Promise.resolve(answerIfBusy)
    return answer
  }
  // Some browsers refuse locks to our frames on merchants' sites. Then `work` runs without a lock.
  const locks = globalThis.navigator?.locks
  await locks?.request(key, { ifAvailable: true }, begin).catch(() => {})
  return answer ?? work()
}

/**
 * Knows which unanswered orders no tab waits for any more, for example because the shopper has closed the tab. An order
 * is identified by `sentAt`, the time at which it was sent.
 */
class AbandonedOrders {
  private readonly abandonedFlags = new Map<number, boolean>()

  /**
   * Whether no tab waits for the order any more. A waiting tab holds a lock, which the browser frees when the tab is
   * closed.
   *
   * The browser doesn't say at once whether the lock is free. So the first call returns false for an order that this page
   * hasn't sent. When the lock is free, the screens are drawn again, and the next call returns true.
   */
  checkIfAbandoned(lockName: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.abandonedFlags.has(sentAt)) {
      this.abandonedFlags.set(sentAt, false)
      const markAbandoned = () => {
        this.add(sentAt)
        announceChange()
      }
      locks.request(lockName, () => {}).then(markAbandoned, markAbandoned)
    }
    return this.abandonedFlags.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.abandonedFlags.set(sentAt, true)
  }
}
