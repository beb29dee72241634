import { announceChange } from '../tools/changes'
import type { OrderingState } from './last-order-texts'
import type { OrderMemory } from './order-memory'

/**
 * Lets only one tab at a time send an order or look for one.
 *
 * If the shopper has ordered in another tab, the next order of this tab is refused once, because its cart may still
 * have the same bottles. This works as follows: all tabs store the id of each new order on the device, and each tab
 * remembers the last id that it has read there. When a tab is about to send an order and reads another id, a different
 * tab has ordered. The shopper then reads the number of that order, and this tab remembers the new id.
 */
export class OrderLock {
  /** The id that this tab remembers, for each `OrderMemory.key`. */
  private readonly rememberedIds = new Map<string, string | undefined>()
  private readonly unattendedOrders = new UnattendedOrders()

  getOrderingState(memory: OrderMemory): OrderingState {
    // The first call remembers the last id, so that later orders of other tabs are noticed.
    this.rememberLastId(memory)
    const { unansweredOrder } = memory
    if (!unansweredOrder) return 'ready'
    return this.unattendedOrders.checkIfUnattended(memory.key, unansweredOrder.sentAt)
      ? 'unanswered'
      : 'in another tab'
  }

  /** Forgets what other tabs have ordered so far: it no longer stops this tab's next order. */
  forgetOtherTabsOrders() {
    this.rememberedIds.clear()
  }

  /** Returns the id that this tab remembers. The first call reads it from the device. */
  private rememberLastId(memory: OrderMemory): string | undefined {
    if (!this.rememberedIds.has(memory.key))
      this.rememberedIds.set(memory.key, memory.lastConfirmedId)
    return this.rememberedIds.get(memory.key)
  }

  /**
   * Runs `work`, which sends an order or looks for one. If another tab is doing so, returns `answerIfBusy` instead.
   *
   * `work` gets a function to call before it sends an order. If another tab has ordered, this function returns the id
   * of that order, but only once.
   */
  runIfFree<Answer>(
    memory: OrderMemory,
    work: (takeOtherTabsOrderId: () => string | undefined) => Promise<Answer>,
    answerIfBusy: Answer,
  ): Promise<Answer> {
    const rememberedId = this.rememberLastId(memory)
    const takeOtherTabsOrderId = () => {
      const { lastConfirmedId } = memory
      if (lastConfirmedId === rememberedId) return undefined
      this.rememberedIds.set(memory.key, lastConfirmedId)
      return lastConfirmedId
    }
    const runWork = async () => {
      const answer = await work(takeOtherTabsOrderId)
      if (memory.unansweredOrder) this.unattendedOrders.add(memory.unansweredOrder.sentAt)
      return answer
    }
    return runInOneTab(memory.key, runWork, answerIfBusy)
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
 * Knows for which unanswered orders no tab is waiting any more, for example because the shopper has closed the tab. An
 * order is identified by `sentAt`, the time at which it was sent.
 */
class UnattendedOrders {
  private readonly unattendedFlags = new Map<number, boolean>()

  /**
   * Whether no tab is waiting for the order. A waiting tab holds a lock, which the browser frees when the tab is
   * closed.
   *
   * For an order that this page hasn't sent, the first call returns false, and asks for the lock. As soon as no tab has
   * it, the screens are drawn again, and the next call returns true.
   */
  checkIfUnattended(lockName: string, sentAt: number): boolean {
    const { locks } = globalThis.navigator ?? {}
    if (!locks) return true
    if (!this.unattendedFlags.has(sentAt)) {
      this.unattendedFlags.set(sentAt, false)
      const markUnattended = () => {
        this.add(sentAt)
        announceChange()
      }
      locks.request(lockName, () => {}).then(markUnattended, markUnattended)
    }
    return this.unattendedFlags.get(sentAt) === true
  }

  add(sentAt: number): void {
    this.unattendedFlags.set(sentAt, true)
  }
}
