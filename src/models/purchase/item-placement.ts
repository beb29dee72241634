import { succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { withTimeout } from '../../tools/with-timeout'
import {
  alreadyOrderedText,
  LAST_ORDER_TEXTS,
  type LastOrderState,
  ORDERED_TWICE_TEXT,
} from '../last-order-texts'
import { OneTabOrders } from '../one-tab'
import { findListedOrder, isSameOrder, waitForOrderAnswer } from '../order-answer'
import { OrderMemory } from '../order-memory'
import type { Buyer, SalesApi } from './sales-api'

/** Timeout in ms for the store's list of orders. */
const ORDER_LIST_TIMEOUT_MS = 4_000
/**
 * In ms: after this time an unanswered order no longer keeps the shopper from ordering the item. By the next
 * day the shopper has its receipt, or the order got lost.
 */
const OPEN_ORDER_MAX_AGE_MS = 24 * 60 * 60_000

/**
 * The shopper is asked to look for a receipt, because the order history doesn't list single items, and each
 * order sends a receipt by e-mail.
 */
export const ORDER_UNANSWERED_TEXT =
  'The store did not answer, so we do not know whether it has your order. Please look for its receipt in your e-mail before you order again.'

interface OrderRequest<Selection> {
  selection: Selection
  buyer: Buyer
  /** Whether the prices are still those that the shopper saw at the tap. */
  isPriceUnchanged: Promise<boolean>
  /** Whether the buyer is still signed in. */
  isSignedIn(): boolean
}

/** The order, perhaps with a warning, or the reason why there is none. */
export interface Outcome<Order> {
  order?: Order
  message?: string
}

/**
 * Orders a single item, and never twice by mistake, like `OrderPlacement` does for a cart.
 *
 * When an answer gets lost, the store may have the order all the same. That order stays open until the
 * store lists it, or until the shopper's own "Order again" sends another one.
 */
export class ItemPlacement<Selection, Order extends { id: string }> {
  readonly #tabOrders = new OneTabOrders()

  constructor(private readonly salesApi: SalesApi<Selection, Order>) {}

  state(buyerId: string): LastOrderState {
    const memory = new OrderMemory(buyerId, this.salesApi.storageKey)
    const state = this.#tabOrders.state(memory)
    return state === 'unanswered' && !isOpen(memory) ? 'ready' : state
  }

  place(request: OrderRequest<Selection>, again: boolean): Promise<Outcome<Order>> {
    const memory = new OrderMemory(request.buyer.id, this.salesApi.storageKey)
    return this.#tabOrders.orderInOneTab<Outcome<Order>>(
      memory,
      newOrderId =>
        isOpen(memory) && !again
          ? this.#findOpenOrder(memory, request)
          : this.#checkAndSend(memory, request, newOrderId),
      { message: LAST_ORDER_TEXTS['in another tab'] },
    )
  }

  async #checkAndSend(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    newOrderId: () => string | undefined,
  ): Promise<Outcome<Order>> {
    const [before, isPriceUnchanged] = await Promise.all([
      this.#listOrders(),
      request.isPriceUnchanged,
    ])
    // The open order comes before all refusals: tickets may be sold out because this shopper has them.
    const outcome = this.#closeIfListed(before, memory, request)
    if (outcome) return outcome
    // The shopper may have bought the item on another device.
    const { alreadyOwnedText } = this.salesApi
    if (alreadyOwnedText && before?.length) return { message: alreadyOwnedText }
    if (!isPriceUnchanged) return {}
    // Another tab may have ordered the item just before this tap: then nothing is sent.
    const id = newOrderId()
    return id ? { message: alreadyOrderedText({ id }) } : this.#send(memory, request, before)
  }

  async #send(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    before: Order[] | undefined,
  ): Promise<Outcome<Order>> {
    const answer = await waitForOrderAnswer(memory, {
      identity: identifyingText(request),
      lines: [],
      before,
      request: this.salesApi.placeOrder(request.selection, request.buyer),
      orderIdIn: ({ id }) => id,
    })
    if (!answer) return this.#findOpenOrder(memory, request)
    if (!succeeded(answer)) return { message: failureText(answer) }
    return this.#finishOrder(memory, request, answer.data!, await this.#listOrders())
  }

  async #findOpenOrder(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
  ): Promise<Outcome<Order>> {
    const outcome = await findListedOrder(memory, async () =>
      this.#closeIfListed(await this.#listOrders(), memory, request),
    )
    return outcome ?? { message: ORDER_UNANSWERED_TEXT }
  }

  /** The outcome of the open order, if the store's list has it. */
  #closeIfListed(
    orders: Order[] | undefined,
    memory: OrderMemory,
    request: OrderRequest<Selection>,
  ): Outcome<Order> | undefined {
    const { unansweredOrder } = memory
    const found = memory.findUnansweredOrder(orders)
    if (!unansweredOrder || !found[0]) return
    if (isSameOrder(unansweredOrder, identifyingText(request))) {
      const order = found.find(listed => this.#matchesSelection(listed, request))
      return order && this.#finishOrder(memory, request, order, orders)
    }
    // The open order was for another selection. The shopper is told of it, and may then order this one.
    this.#closeOpenOrder(memory, [found[0].id])
    return { message: this.salesApi.alreadyOwnedText ?? alreadyOrderedText(found[0]) }
  }

  /** When a connection breaks, browsers may repeat the request: the shopper is told of a second order. */
  #finishOrder(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    order: Order,
    orders: Order[] | undefined,
  ): Outcome<Order> {
    const found = memory
      .findUnansweredOrder(orders)
      .filter(one => this.#matchesSelection(one, request))
    const ids = new Set([order, ...found].map(({ id }) => id))
    // A shopper who has signed out doesn't see this answer. The order stays open, so that a second try
    // finds it and doesn't buy the item again.
    if (!request.isSignedIn()) return {}
    this.#closeOpenOrder(memory, [...ids])
    return ids.size > 1 ? { order, message: ORDERED_TWICE_TEXT } : { order }
  }

  #closeOpenOrder(memory: OrderMemory, ids: string[]): void {
    // A club membership that is given up and bought again has the same id: it must count as new.
    memory.markConfirmed(this.salesApi.alreadyOwnedText ? [] : ids)
    this.#tabOrders.markCartUpToDate()
  }

  #matchesSelection(order: Order, { selection }: OrderRequest<Selection>): boolean {
    return this.salesApi.matchesSelection?.(order, selection) ?? true
  }

  async #listOrders(): Promise<Order[] | undefined> {
    const orders = this.salesApi.findPlacedOrders?.()
    return orders && withTimeout(ORDER_LIST_TIMEOUT_MS, orders)
  }
}

function isOpen({ unansweredOrder }: OrderMemory): boolean {
  return (
    unansweredOrder !== undefined &&
    Math.abs(Date.now() - unansweredOrder.sentAt) < OPEN_ORDER_MAX_AGE_MS
  )
}

/**
 * Identifies an order by its buyer and selection. Devices store a digest of this text: if the sequence of its
 * parts changes, open orders aren't recognised after an update.
 */
function identifyingText({ selection, buyer }: OrderRequest<unknown>): string {
  return JSON.stringify([buyer, selection])
}
