import { succeeded } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { waitAtMost } from '../../tools/wait-at-most'
import {
  alreadyOrderedText,
  CANNOT_ORDER_TEXTS,
  ORDERED_TWICE_TEXT,
  type OrderingState,
} from '../last-order-texts'
import { isSecondTry, repeatOrderSearch, waitForOrderAnswer } from '../order-answer'
import { OrderLock } from '../order-lock'
import { OrderMemory } from '../order-memory'
import type { Buyer, PurchaseApi } from './purchase-api'

const ORDER_LIST_TIMEOUT_MS = 4_000
/**
 * In ms: after this time, an unanswered order no longer keeps the shopper from ordering the item. By then the shopper
 * has a receipt by e-mail, or the order has never reached the store.
 */
const UNANSWERED_ORDER_MAX_AGE_MS = 24 * 60 * 60_000

/** Mentions the receipt, because the order history doesn't list items that were bought without a cart. */
export const ORDER_UNANSWERED_TEXT =
  'The store did not answer, so we do not know whether it has your order. Please look for its receipt in your e-mail before you order again.'

interface OrderRequest<Selection> {
  selection: Selection
  buyer: Buyer
  /** Resolves to false if the prices, the shopper or the card have changed since the shopper confirmed. */
  finalCheck: Promise<boolean>
  /** Whether the buyer is still signed in. */
  isSignedIn(): boolean
}

/**
 * The placed order, perhaps with a warning in `message`; or no order, and the reason in `message`. Both are missing if
 * the shopper has signed out, or if `finalCheck` has failed: then the caller has a message of its own.
 */
export interface OrderOutcome<Order> {
  order?: Order
  message?: string
}

/**
 * Places the order of a single item, like tickets or a gift card, and never places it twice by mistake, even if the
 * store's answer gets lost. The beginning of `order-memory.ts` explains how, with an example. `OrderPlacement` does the
 * same for a cart.
 */
export class ItemOrderPlacement<Selection, Order extends { id: string }> {
  readonly #orderLock = new OrderLock()

  constructor(private readonly purchaseApi: PurchaseApi<Selection, Order>) {}

  /** Whether the shopper can order the item now, and if not, why. */
  getOrderingState(buyerId: string): OrderingState {
    const memory = new OrderMemory(buyerId, this.purchaseApi.itemKey)
    const state = this.#orderLock.getOrderingState(memory)
    return state === 'unanswered' && !hasUnansweredOrderOfLastDay(memory) ? 'ready' : state
  }

  /**
   * Sends the order. If the last order of this item is unanswered, looks for that order instead. With `again`, which is
   * true after a tap on "Order again", searches a single time, and sends the new order if nothing is found.
   */
  place(request: OrderRequest<Selection>, again: boolean): Promise<OrderOutcome<Order>> {
    const memory = new OrderMemory(request.buyer.id, this.purchaseApi.itemKey)
    return this.#orderLock.runIfFree<OrderOutcome<Order>>(
      memory,
      takeOtherTabsOrderId =>
        hasUnansweredOrderOfLastDay(memory) && !again
          ? this.#searchUnansweredOrder(memory, request)
          : this.#checkAndSend(memory, request, takeOtherTabsOrderId),
      { message: CANNOT_ORDER_TEXTS['in another tab'] },
    )
  }

  async #checkAndSend(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    takeOtherTabsOrderId: () => string | undefined,
  ): Promise<OrderOutcome<Order>> {
    const [earlierOrders, isUnchanged] = await Promise.all([this.#listOrders(), request.finalCheck])
    // If the tickets are sold out, `isUnchanged` is false. But perhaps the shopper's own unanswered order has taken the
    // last ones. So this looks for that order first.
    const outcome = this.#outcomeFromList(earlierOrders, memory, request)
    if (outcome) return outcome
    // A membership can be bought only once, and the shopper may have bought it on another device.
    const { alreadyOwnedText } = this.purchaseApi
    if (alreadyOwnedText && earlierOrders?.length) return { message: alreadyOwnedText }
    if (!isUnchanged) return {}
    const id = takeOtherTabsOrderId()
    return id ? { message: alreadyOrderedText({ id }) } : this.#send(memory, request, earlierOrders)
  }

  async #send(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    earlierOrders: Order[] | undefined,
  ): Promise<OrderOutcome<Order>> {
    const answer = await waitForOrderAnswer(memory, {
      identifyingText: getIdentifyingText(request),
      productLines: [],
      earlierOrders,
      pendingAnswer: this.purchaseApi.placeOrder(request.selection, request.buyer),
      getOrderId: ({ id }) => id,
    })
    if (!answer) return this.#searchUnansweredOrder(memory, request)
    if (!succeeded(answer)) return { message: failureText(answer) }
    return this.#finishOrder(memory, request, answer.data!, await this.#listOrders())
  }

  /**
   * Looks for the unanswered order several times, because the shopper's list of tickets or memberships may have it only
   * some seconds later.
   */
  async #searchUnansweredOrder(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
  ): Promise<OrderOutcome<Order>> {
    const outcome = await repeatOrderSearch(memory, async () =>
      this.#outcomeFromList(await this.#listOrders(), memory, request),
    )
    return outcome ?? { message: ORDER_UNANSWERED_TEXT }
  }

  /**
   * Looks for the unanswered order in `orders`. Returns the order if the shopper is ordering the same again, and
   * otherwise a message that the store has it. Returns undefined if the order isn't in `orders`.
   */
  #outcomeFromList(
    orders: Order[] | undefined,
    memory: OrderMemory,
    request: OrderRequest<Selection>,
  ): OrderOutcome<Order> | undefined {
    const { unansweredOrder } = memory
    const found = memory.findUnansweredOrder(orders)
    if (!unansweredOrder || !found[0]) return
    if (isSecondTry(unansweredOrder, getIdentifyingText(request))) {
      const order = found.find(listed => this.#matchesSelection(listed, request))
      return order && this.#finishOrder(memory, request, order, orders)
    }
    // The store has the unanswered order, but the shopper is ordering something else now, like more tickets. They read
    // that the store has the last order. If they tap again, the new one is sent.
    this.#markShownToShopper(memory, [found[0].id])
    return { message: this.purchaseApi.alreadyOwnedText ?? alreadyOrderedText(found[0]) }
  }

  /**
   * Marks the order as confirmed, and returns it. If the store lists two new orders, the browser has repeated the
   * request on a broken connection, and the shopper gets a warning.
   */
  #finishOrder(
    memory: OrderMemory,
    request: OrderRequest<Selection>,
    order: Order,
    orders: Order[] | undefined,
  ): OrderOutcome<Order> {
    const found = memory
      .findUnansweredOrder(orders)
      .filter(listed => this.#matchesSelection(listed, request))
    const ids = new Set([order, ...found].map(({ id }) => id))
    // A shopper who has signed out doesn't see the placed order. So the order isn't marked as confirmed: when
    // the shopper is back and tries again, the order is found, and the item isn't bought twice.
    if (!request.isSignedIn()) return {}
    this.#markShownToShopper(memory, [...ids])
    return ids.size > 1 ? { order, message: ORDERED_TWICE_TEXT } : { order }
  }

  #markShownToShopper(memory: OrderMemory, ids: string[]): void {
    // Only a club membership has an `alreadyOwnedText`. The membership's id isn't stored, because searches skip stored
    // ids, and a shopper who leaves the club and joins it again gets the same id.
    memory.markShownToShopper(this.purchaseApi.alreadyOwnedText ? [] : ids)
    this.#orderLock.forgetOtherTabsOrders()
  }

  #matchesSelection(order: Order, { selection }: OrderRequest<Selection>): boolean {
    return this.purchaseApi.matchesSelection?.(order, selection) ?? true
  }

  async #listOrders(): Promise<Order[] | undefined> {
    const orders = this.purchaseApi.findPlacedOrders?.()
    return orders && waitAtMost(ORDER_LIST_TIMEOUT_MS, orders)
  }
}

function hasUnansweredOrderOfLastDay({ unansweredOrder }: OrderMemory): boolean {
  return (
    unansweredOrder !== undefined &&
    Math.abs(Date.now() - unansweredOrder.sentAt) < UNANSWERED_ORDER_MAX_AGE_MS
  )
}

/**
 * Identifies an order by its buyer and selection. Don't change the text's format: devices store a digest of
 * it, and would no longer recognise their unanswered orders.
 */
function getIdentifyingText({ selection, buyer }: OrderRequest<unknown>): string {
  return JSON.stringify([buyer, selection])
}
