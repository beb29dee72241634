import { announceChange } from '../tools/changes'
import type { LastOrderState } from './last-order-texts'
import type { OrderMemory } from './order-memory'

/**
 * Keeps two tabs from placing the same order. While one tab places an order or looks for a lost one, the
 * others refuse to order. If another tab has ordered just before a tap, nothing is ordered, and the shopper
 * is told the number of that order.
 */
export class OneTabOrders {
  /** The last confirmed order that this tab has noticed, by the key of its `OrderMemory`. */
  private readonly noticedOrderIds = new Map<string, string | undefined>()
  private readonly unawaitedOrders = new UnawaitedOrders()

  /** Whether an order can be placed now, and if not, why. Screens call this whenever they are drawn. */
  state(memory: OrderMemory): LastOrderState {
    this.rememberLastOrderId(memory)
    const { unansweredOrder } = memory
    if (!unansweredOrder) return 'ready'
    return this.unawaitedOrders.check(memory.key, unansweredOrder.sentAt)
      ? 'unanswered'
      : 'in another tab'
  }

  /** From now on, the orders that were confirmed so far don't count as new to this tab. */
  markCartUpToDate() {
    this.noticedOrderIds.clear()
  }

  /**
   * Returns the last confirmed order that this tab has noticed. The first call notices the current one:
   * orders that are confirmed later are new to this tab.
   */
  private rememberLastOrderId(memory: OrderMemory): string | undefined {
    if (!this.noticedOrderIds.has(memory.key))
      this.noticedOrderIds.set(memory.key, memory.lastConfirmedId)
    return this.noticedOrderIds.get(memory.key)
  }

  /**
   * Runs `work`, which places an order or looks for a lost one. While another tab does one of the two, `work`
   * isn't run, and `answerIfBusy` is the answer. `work` can ask for the id of an order that is new to this tab,
   * because another tab has just placed it.
   */
  orderInOneTab<Answer>(
    memory: OrderMemory,
    work: (newOrderId: () => string | undefined) => Promise<Answer>,
    answerIfBusy: Answer,
  ): Promise<Answer> {
    const seenAtTap = this.rememberLastOrderId(memory)
    const newOrderId = () => {
      const { lastConfirmedId } = memory
      if (lastConfirmedId === seenAtTap) return undefined
      this.noticedOrderIds.set(memory.key, lastConfirmedId)
      return lastConfirmedId
    }
    const order = async () => {
      const answer = await work(newOrderId)
      if (memory.unansweredOrder) this.unawaitedOrders.add(memory.unansweredOrder.sentAt)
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
  // Browsers that refuse storage to a frame refuse locks, too: then each tab works by itself.
  const locks = globalThis.navigator?.locks
  await locks?.request(key, { ifAvailable: true }, begin).catch(() => {})
  return answer ?? work()
}

/** Unanswered orders for which no tab waits any more, identified by the time at which they were sent. */
class UnawaitedOrders {
  private readonly isUnawaitedBySentAt = new Map<number, boolean>()

  /**
   * Whether no tab waits for the order's answer any more. A waiting tab holds a lock, which the browser frees
   * when the tab is closed. The first call asks for that lock and returns false; screens are drawn again once
   * the lock is free.
   */
  check(key: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.isUnawaitedBySentAt.has(sentAt)) {
      this.isUnawaitedBySentAt.set(sentAt, false)
      const abandon = () => {
        this.add(sentAt)
        announceChange()
      }
      locks.request(key, () => {}).then(abandon, abandon)
    }
    return this.isUnawaitedBySentAt.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.isUnawaitedBySentAt.set(sentAt, true)
  }
}
