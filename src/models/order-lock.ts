import { announceChange } from '../tools/changes'
import type { OrderingState } from './last-order-texts'
import type { OrderMemory } from './order-memory'

/**
 * Lets only one tab at a time place an order, so that two tabs don't place the same order.
 *
 * If another tab has placed an order just before the shopper's tap, nothing is ordered here. The shopper is
 * told the number of the other tab's order.
 */
export class OrderLock {
  /**
   * The id of the last confirmed order that this tab knows of, for each shopper and store. If the device has
   * stored a later one, another tab has placed an order.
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

  /** After this call, the orders that other tabs have placed so far don't stop this tab's next order. */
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
   * Runs `work`, which places an order or searches for an unanswered one. If another tab is doing either,
   * `work` isn't run, and the result is `answerIfBusy`.
   *
   * `work` gets a function that returns the id of an order that another tab has just placed, if there is one.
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

/** Runs `work`, unless another tab is running work with the same key: then the answer is `answerIfBusy`. */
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
 * Knows which orders are abandoned: the store hasn't answered, and no tab waits for the answer any more. Each
 * order is identified by `sentAt`, the time at which it was sent.
 */
class AbandonedOrders {
  private readonly abandonedFlags = new Map<number, boolean>()

  /**
   * Whether no tab waits for the order's answer any more. A waiting tab holds a lock, which the browser frees
   * when the tab is closed.
   *
   * For an order that this page didn't send, the first call returns false, because the browser doesn't say at
   * once whether the lock is free. When it is, screens are drawn again, and the next call returns true.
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
