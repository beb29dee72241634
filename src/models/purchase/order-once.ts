import { type ApiResult, succeeded } from '../../client/api-result'
import { wordsFor } from '../../client/words-for'
import { digest } from '../../tools/digest'
import { within } from '../../tools/within'
import { inOneTab, LeftOrders } from '../one-tab'
import { type OpenOrder, OrderMemory } from '../order-memory'
import { anotherOf, PLACEMENT_TEXTS, type PlacementState, TWICE } from '../placement-texts'
import type { Buyer, Counter } from './counter'

/** A shopper waits for two minutes at most. */
const ANSWERED_WITHIN = 90_000
const LISTED_WITHIN = 4_000
/** The store may list an order some moments late. */
const PATIENTLY = [0, 1_000, 2_000, 4_000]
/** Whoever buys the same after this time wants more of it. */
const SAME_WISH_FOR = 60 * 60_000

/** Such an order stands in no history, but its receipt is in her mail. */
export const UNANSWERED =
  'The store did not answer, so we do not know whether it has your order. Please look for its receipt in your e-mail before you order again.'

interface Wished<Wish> {
  wish: Wish
  buyer: Buyer
  /** Whether what she saw when she tapped still holds. */
  isAsShown: Promise<boolean>
  /** Whether she still is the one who is signed in. */
  isThere(): boolean
}

/** The order, with a warning perhaps, or why there is none. */
export interface Outcome<Order> {
  order?: Order
  said?: string
}

/**
 * Places one thing, and never two for one wish. It does for a single thing what `Placement` does for
 * the cart: an order whose answer is lost stays open until it is found, or until the shopper herself
 * says to order again.
 */
export class OrderOnce<Wish, Order extends { id: string }> {
  /** The newest order of which this page knows, by the key of its memory. */
  readonly #known = new Map<string, string | undefined>()
  readonly #left = new LeftOrders()

  constructor(private readonly counter: Counter<Wish, Order>) {}

  state(buyerId: string): PlacementState {
    const memory = this.#memoryOf(buyerId)
    const { open } = memory
    if (!open) return 'ready'
    return this.#left.has(memory.key, open.sentAt) ? 'unanswered' : 'elsewhere'
  }

  #memoryOf(buyerId: string): OrderMemory {
    const memory = new OrderMemory(buyerId, this.counter.thing)
    if (!this.#known.has(memory.key)) this.#known.set(memory.key, memory.lastTold)
    return memory
  }

  place(wished: Wished<Wish>, again: boolean): Promise<Outcome<Order>> {
    const memory = this.#memoryOf(wished.buyer.id)
    const work = async () => {
      const isOpen = memory.open && !again
      const outcome = await (isOpen ? this.#find(memory, wished) : this.#send(memory, wished))
      if (memory.open) this.#left.add(memory.open.sentAt)
      return outcome
    }
    return inOneTab<Outcome<Order>>(memory.key, work, { said: PLACEMENT_TEXTS.elsewhere })
  }

  async #send(memory: OrderMemory, wished: Wished<Wish>): Promise<Outcome<Order>> {
    const [before, isAsShown] = await Promise.all([this.#orders(), wished.isAsShown])
    // Perhaps there are no more tickets because she has them.
    const known = this.#among(before, memory, wished)
    if (known || !isAsShown) return known ?? {}
    const { lastTold } = memory
    if (lastTold && lastTold !== this.#known.get(memory.key)) {
      this.#known.set(memory.key, lastTold)
      return { said: anotherOf({ id: lastTold }) }
    }
    return this.#post(memory, wished, before)
  }

  async #post(
    memory: OrderMemory,
    wished: Wished<Wish>,
    before: Order[] | undefined,
  ): Promise<Outcome<Order>> {
    const last = memory.open
    memory.open = {
      mark: markOf(wished),
      lines: [],
      before: before?.map(({ id }) => id),
      sentAt: Date.now(),
    }
    const request = this.counter.place(wished.wish, wished.buyer)
    const answer: ApiResult<Order> | undefined = await within(ANSWERED_WITHIN, request)
    // What names neither an order nor a refusal is no answer.
    if (answer?.result == null || (succeeded(answer) && !answer.data?.id))
      return this.#find(memory, wished)
    if (!succeeded(answer)) {
      memory.open = last // Nobody knows more of that one than before.
      return { said: wordsFor(answer) }
    }
    return this.#arrived(memory, wished, answer.data!, await this.#orders())
  }

  async #find(memory: OrderMemory, wished: Wished<Wish>): Promise<Outcome<Order>> {
    for (const pause of memory.open?.before ? PATIENTLY : []) {
      await new Promise(resolve => setTimeout(resolve, pause))
      const outcome = this.#among(await this.#orders(), memory, wished)
      if (outcome) return outcome
    }
    return { said: UNANSWERED }
  }

  /** The open order, if it is one of these. */
  #among(
    orders: Order[] | undefined,
    memory: OrderMemory,
    wished: Wished<Wish>,
  ): Outcome<Order> | undefined {
    const { open } = memory
    const found = memory.findOpen(orders)
    if (!open || !found[0]) return
    if (isRecent(open) && open.mark === markOf(wished)) {
      const order = found.find(one => this.#fits(one, wished))
      return order && this.#arrived(memory, wished, order, orders)
    }
    // Now that she hears of it, she may order one more.
    this.#close(memory, [found[0].id])
    return { said: anotherOf(found[0]) }
  }

  /** Where a connection breaks, browsers send the request again by themselves. */
  #arrived(
    memory: OrderMemory,
    wished: Wished<Wish>,
    order: Order,
    orders: Order[] | undefined,
  ): Outcome<Order> {
    const found = memory.findOpen(orders).filter(one => this.#fits(one, wished))
    const ids = new Set([order, ...found].map(({ id }) => id))
    // Whoever has left has not heard of it, and must not buy it again when she is back.
    if (!wished.isThere()) return {}
    this.#close(memory, [...ids])
    return ids.size > 1 ? { order, said: TWICE } : { order }
  }

  #close(memory: OrderMemory, ids: string[]): void {
    memory.close(ids)
    this.#known.set(memory.key, memory.lastTold)
  }

  #fits(order: Order, { wish }: Wished<Wish>): boolean {
    return this.counter.fits?.(order, wish) ?? true
  }

  async #orders(): Promise<Order[] | undefined> {
    const listed = this.counter.orders?.()
    return listed && within(LISTED_WITHIN, listed)
  }
}

function isRecent({ sentAt }: OpenOrder): boolean {
  return Math.abs(Date.now() - sentAt) < SAME_WISH_FOR
}

/** All that makes two orders the same one. */
function markOf({ wish, buyer }: Wished<unknown>): string {
  return digest(JSON.stringify([buyer, wish]))
}
