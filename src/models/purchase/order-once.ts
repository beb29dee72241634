import { succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { withTimeout } from '../../tools/with-timeout'
import { TabOrders } from '../one-tab'
import { OrderMemory } from '../order-memory'
import {
  alreadyOrderedText,
  ORDERED_TWICE_TEXT,
  PLACEMENT_TEXTS,
  type PlacementState,
} from '../placement-texts'
import { findWithRetries, isSameOrder, sendOrder } from '../send-order'
import type { Buyer, Seller } from './seller'

const LISTED_WITHIN = 4_000
/** By the next day an order without an answer has its receipt in the shopper's mail, or it never arrived. */
const OPEN_FOR = 24 * 60 * 60_000

/** Such an order stands in no history, but its receipt is in her mail. */
export const ORDER_UNANSWERED_TEXT =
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
  readonly #tab = new TabOrders()

  constructor(private readonly counter: Seller<Wish, Order>) {}

  state(buyerId: string): PlacementState {
    const memory = new OrderMemory(buyerId, this.counter.itemKey)
    const state = this.#tab.state(memory)
    return state === 'unanswered' && !isOpen(memory) ? 'ready' : state
  }

  place(wished: Wished<Wish>, again: boolean): Promise<Outcome<Order>> {
    const memory = new OrderMemory(wished.buyer.id, this.counter.itemKey)
    return this.#tab.orderInOneTab<Outcome<Order>>(
      memory,
      news =>
        isOpen(memory) && !again ? this.#find(memory, wished) : this.#send(memory, wished, news),
      { said: PLACEMENT_TEXTS.elsewhere },
    )
  }

  async #send(
    memory: OrderMemory,
    wished: Wished<Wish>,
    news: () => string | undefined,
  ): Promise<Outcome<Order>> {
    const [before, isAsShown] = await Promise.all([this.#orders(), wished.isAsShown])
    // Perhaps there are no more tickets because she has them.
    const known = this.#among(before, memory, wished)
    if (known) return known
    // From another device, or before the store took its time to answer.
    const { alreadyOwnedText } = this.counter
    if (alreadyOwnedText && before?.length) return { said: alreadyOwnedText }
    if (!isAsShown) return {}
    const id = news()
    return id ? { said: alreadyOrderedText({ id }) } : this.#post(memory, wished, before)
  }

  async #post(
    memory: OrderMemory,
    wished: Wished<Wish>,
    before: Order[] | undefined,
  ): Promise<Outcome<Order>> {
    const answer = await sendOrder(memory, {
      text: textOf(wished),
      lines: [],
      before,
      request: this.counter.place(wished.wish, wished.buyer),
      idIn: ({ id }) => id,
    })
    if (!answer) return this.#find(memory, wished)
    if (!succeeded(answer)) return { said: failureText(answer) }
    return this.#arrived(memory, wished, answer.data!, await this.#orders())
  }

  async #find(memory: OrderMemory, wished: Wished<Wish>): Promise<Outcome<Order>> {
    const outcome = await findWithRetries(memory, async () =>
      this.#among(await this.#orders(), memory, wished),
    )
    return outcome ?? { said: ORDER_UNANSWERED_TEXT }
  }

  /** The open order, if it is one of these. */
  #among(
    orders: Order[] | undefined,
    memory: OrderMemory,
    wished: Wished<Wish>,
  ): Outcome<Order> | undefined {
    const { openOrder } = memory
    const found = memory.findOpenOrder(orders)
    if (!openOrder || !found[0]) return
    if (isSameOrder(openOrder, textOf(wished))) {
      const order = found.find(one => this.#fits(one, wished))
      return order && this.#arrived(memory, wished, order, orders)
    }
    // Now that she hears of it, she may order one more.
    this.#close(memory, [found[0].id])
    return { said: this.counter.alreadyOwnedText ?? alreadyOrderedText(found[0]) }
  }

  /** Where a connection breaks, browsers send the request again by themselves. */
  #arrived(
    memory: OrderMemory,
    wished: Wished<Wish>,
    order: Order,
    orders: Order[] | undefined,
  ): Outcome<Order> {
    const found = memory.findOpenOrder(orders).filter(one => this.#fits(one, wished))
    const ids = new Set([order, ...found].map(({ id }) => id))
    // Whoever has left has not heard of it, and must not buy it again when she is back.
    if (!wished.isThere()) return {}
    this.#close(memory, [...ids])
    return ids.size > 1 ? { order, said: ORDERED_TWICE_TEXT } : { order }
  }

  #close(memory: OrderMemory, ids: string[]): void {
    // What she has given back looks the same when she buys it again.
    memory.closeOpenOrder(this.counter.alreadyOwnedText ? [] : ids)
    this.#tab.markOrdersSeen()
  }

  #fits(order: Order, { wish }: Wished<Wish>): boolean {
    return this.counter.canBeOrderFor?.(order, wish) ?? true
  }

  async #orders(): Promise<Order[] | undefined> {
    const listed = this.counter.findOrders?.()
    return listed && withTimeout(LISTED_WITHIN, listed)
  }
}

function isOpen({ openOrder }: OrderMemory): boolean {
  return openOrder !== undefined && Math.abs(Date.now() - openOrder.sentAt) < OPEN_FOR
}

/** All that makes two orders the same one. */
function textOf({ wish, buyer }: Wished<unknown>): string {
  return JSON.stringify([buyer, wish])
}
