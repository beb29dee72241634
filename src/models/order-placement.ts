import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type BackendClient, orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { HistoryOrderRecord, OrderRecord, PlacedOrderAnswer } from '../client/records/order'
import { announceChange } from '../tools/changes'
import { lazyService } from '../tools/lazy-service'
import { deepCopy } from '../tools/same-content'
import { cartSender } from './cart-sender'
import {
  alreadyOrderedText,
  CANNOT_ORDER_TEXTS,
  createRefusal,
  ORDERED_TWICE_TEXT,
  type OrderingState,
} from './last-order-texts'
import {
  isSecondTry,
  repeatOrderSearch,
  waitForOrderAnswer,
  wasSentWithinAnHour,
} from './order-answer'
import { loadNewestOrders } from './order-history'
import { OrderLock } from './order-lock'
import { type ConfirmationDetails, OrderMemory, toLineTexts } from './order-memory'

type OrderArguments = [
  ...order: Parameters<BackendClient['placeOrder']>,
  confirmationDetails?: ConfirmationDetails,
]
type Answer = ApiResult<PlacedOrderAnswer>

/**
 * Places the order of a cart, and never places it twice, even if the store's answer gets lost. The beginning of
 * `order-memory.ts` explains how, with an example.
 */
export class OrderPlacement {
  private pending?: { identifyingText: string; answer: Promise<Answer> }
  private readonly orderLock = new OrderLock()

  /** Whether the shopper can place an order now, and if not, why. Screens call this each time they are drawn. */
  getOrderingState(customerId: string, merchantId: string): OrderingState {
    if (this.pending) return 'under way'
    return this.orderLock.getOrderingState(new OrderMemory(customerId, merchantId))
  }

  /**
   * Call this when the bottles that the shopper has ordered in another tab are out of this tab's cart. Without this
   * call, the next order of this tab is refused once, because its cart may still have the same bottles.
   */
  allowNextOrder() {
    this.orderLock.forgetOtherTabsOrders()
  }

  /**
   * Sends the order. If the shopper's last order is unanswered, this function sends nothing, and looks for the last
   * order in the history instead.
   */
  place(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runUnlessOrdering(order, takeOtherTabsOrderId =>
      order.memory.unansweredOrder
        ? searchUnansweredOrder(order.memory, order)
        : this.placeNewOrder(order, takeOtherTabsOrderId),
    )
  }

  /**
   * Sends a new order after a tap on "Order again", although the last one is unanswered. But the history may list the
   * last order by now. If the new order is the same, the shopper sees the last one's confirmation, and nothing is sent.
   * If it differs, the shopper first has to read that the store has the last one, and then to tap again.
   */
  orderAgain(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runUnlessOrdering(order, takeOtherTabsOrderId =>
      this.placeNewOrder(order, takeOtherTabsOrderId),
    )
  }

  private async placeNewOrder(
    order: OrderSnapshot,
    takeOtherTabsOrderId: () => string | undefined,
  ): Promise<Answer> {
    let answer: Answer | undefined
    try {
      const [earlierOrders] = await Promise.all([
        loadNewestOrders(order.memory.storeOrItem, 15),
        cartSender().pause(),
      ])
      const id = takeOtherTabsOrderId()
      if (id) return createRefusal(alreadyOrderedText({ id }))
      answer =
        answerFromHistory(earlierOrders, order.memory, order, true) ??
        (await sendRequest(order, earlierOrders))
      return answer
    } finally {
      // The ordered bottles leave the cart.
      cartSender().resume(succeeded(answer) ? order.record.products : [])
    }
  }

  /**
   * Call this when a page opens. The shopper may have closed or reloaded the last page while it waited for the answer
   * to an order. This function looks for that order in the history, and resolves to it as if the store had answered
   * now.
   *
   * The caller then takes the ordered bottles out of the cart. It can do so only when the cart has loaded from the
   * backend. So this function also waits for `loadStoredCart`, and the shopper can't place another order until then.
   */
  async findOrderOfClosedPage(
    customerId: string,
    merchantId: string,
    loadStoredCart?: () => Promise<unknown> | undefined,
  ): Promise<(Answer & { confirmationDetails?: ConfirmationDetails }) | undefined> {
    const memory = new OrderMemory(customerId, merchantId)
    const { kept: confirmationDetails } = memory.unansweredOrder ?? {}
    // If this page itself is sending the order, `place` returns the answer. If this function returned it as well,
    // analytics would count two sales.
    if (this.pending || !memory.unansweredOrder) return
    if (!wasSentWithinAnHour(memory.unansweredOrder))
      return void (await forgetUnlistedOrder(memory))
    const found = await this.runUnlessOrdering({ identifyingText: '', memory }, async () => {
      const answer = await searchUnansweredOrder(memory)
      await loadStoredCart?.()
      return answer
    })
    return { ...found, confirmationDetails }
  }

  /**
   * Runs `work`, which sends an order or looks for one, unless this tab or another one is already doing so. If the
   * shopper taps twice, the second tap gets the answer to the first. A different order is refused.
   */
  private runUnlessOrdering(
    { identifyingText, memory }: Pick<OrderSnapshot, 'identifyingText' | 'memory'>,
    work: (takeOtherTabsOrderId: () => string | undefined) => Promise<Answer>,
  ): Promise<Answer> {
    const { pending } = this
    if (pending) {
      const isSame = pending.identifyingText === identifyingText
      return isSame
        ? pending.answer
        : Promise.resolve(createRefusal(CANNOT_ORDER_TEXTS['under way']))
    }
    const answer = this.clearPendingAfter(
      this.orderLock.runIfFree<Answer>(
        memory,
        work,
        createRefusal(CANNOT_ORDER_TEXTS['in another tab']),
      ),
    )
    this.pending = { identifyingText, answer }
    return answer
  }

  private async clearPendingAfter(pendingAnswer: Promise<Answer>): Promise<Answer> {
    try {
      const answer = await pendingAnswer
      // Otherwise this tab would take its own order for another tab's.
      if (succeeded(answer)) this.allowNextOrder()
      return answer
    } finally {
      this.pending = undefined
      // Draws the screens again after the caller has handled the answer.
      setTimeout(announceChange)
    }
  }
}

export const orderPlacement = lazyService(() => new OrderPlacement())

/** A copy of the order, made when the shopper tapped: the cart may change before the order is sent. */
interface OrderSnapshot {
  customerId: string
  customer: OrderArguments[1]
  record: OrderRecord
  /** The URL of the page from which the shopper came. */
  sourceUrl: OrderArguments[3]
  confirmationDetails?: ConfirmationDetails
  /** A text with all that identifies the order, like its products and the payment method. */
  identifyingText: string
  memory: OrderMemory
}

function snapshotOf(given: OrderArguments): OrderSnapshot {
  const args = deepCopy(given) as OrderArguments
  const [customerId, customer, record, sourceUrl, confirmationDetails] = args
  const merchantId = record.products[0]?.product.merchant_id ?? ''
  return {
    customerId,
    customer,
    record,
    sourceUrl,
    confirmationDetails,
    identifyingText: getIdentifyingText(args),
    memory: new OrderMemory(customerId, merchantId),
  }
}

async function sendRequest(
  order: OrderSnapshot,
  earlierOrders: HistoryOrderRecord[] | undefined,
): Promise<Answer> {
  const { customerId, customer, record, memory } = order
  const answer = await waitForOrderAnswer(memory, {
    identifyingText: order.identifyingText,
    productLines: toLineTexts(record),
    confirmationDetails: order.confirmationDetails,
    earlierOrders,
    pendingAnswer: orvix().placeOrder(customerId, customer, record, order.sourceUrl),
    getOrderId: ({ order }) => order?.id,
  })
  if (!answer) return searchUnansweredOrder(memory, order)
  if (!succeeded(answer)) return answer
  return markOrderAnswered(
    memory,
    answer,
    memory.findUnansweredOrder(await loadNewestOrders(memory.storeOrItem, 5)),
  )
}

/**
 * Looks for the unanswered order in the history. Returns it as if the store had answered, or a refusal that says why
 * not.
 */
async function searchUnansweredOrder(
  memory: OrderMemory,
  newOrder?: OrderSnapshot,
): Promise<Answer> {
  const answer = await repeatOrderSearch(memory, async () =>
    answerFromHistory(await loadNewestOrders(memory.storeOrItem, 5), memory, newOrder),
  )
  return answer ?? createRefusal(CANNOT_ORDER_TEXTS.unanswered)
}

/** Forgets an unanswered order that is over an hour old, if the history shows that the store never got it. */
async function forgetUnlistedOrder(memory: OrderMemory) {
  const { unansweredOrder } = memory
  const history = await loadNewestOrders(memory.storeOrItem, 5)
  // The shopper may have placed another order meanwhile.
  const isSame = memory.unansweredOrder?.sentAt === unansweredOrder?.sentAt
  if (history && isSame && memory.isUnansweredOrderMissing(history))
    memory.unansweredOrder = undefined
}

/**
 * If the history lists the unanswered order, returns it as if the store had answered. The order is then no longer
 * unanswered.
 *
 * `newOrder` is what the shopper is ordering now. If it isn't the unanswered order, returns a refusal instead, which
 * says that the store has the unanswered one. If the shopper has read this before and taps "Order again", returns
 * undefined: then the new order can be sent.
 */
function answerFromHistory(
  history: HistoryOrderRecord[] | undefined,
  memory: OrderMemory,
  newOrder?: OrderSnapshot,
  isOrderingAgain = false,
): Answer | undefined {
  const { unansweredOrder } = memory
  // Only the 5 newest orders are searched. The device knows the ids of 15 older orders, and doesn't take them for the
  // unanswered one. So the store can delete up to ten orders in the meantime without harm.
  const found = memory.findUnansweredOrder(history?.slice(0, 5))
  const [listed] = found
  if (!unansweredOrder || !listed) return
  const isWanted = newOrder
    ? isSecondTry(unansweredOrder, newOrder.identifyingText)
    : wasSentWithinAnHour(unansweredOrder)
  if (!isWanted) {
    if (isOrderingAgain && unansweredOrder.isKnown) return
    memory.unansweredOrder = { ...unansweredOrder, isKnown: true }
    return createRefusal(alreadyOrderedText(listed))
  }
  const { phone_number: phone, address: delivery_address } = newOrder?.customer ?? {}
  const data = { order: { ...listed }, user: { phone, delivery_address } }
  return markOrderAnswered(memory, { result: API_ERROR.success, data }, found)
}

/**
 * Stores on the device that the order is answered. `found` are all new orders in the history with the same products:
 * there are two if the browser has repeated the request on a broken connection. The answer then gets a warning for the
 * shopper.
 */
function markOrderAnswered(
  memory: OrderMemory,
  answer: Answer,
  found: HistoryOrderRecord[],
): Answer {
  const order = answer.data?.order
  const ids = new Set([order, ...found].flatMap(one => one?.id ?? []))
  memory.markShownToShopper([...ids])
  if (order && ids.size > 1)
    order.transaction_note = [order.transaction_note, ORDERED_TWICE_TEXT].join(' ').trim()
  return answer
}

/**
 * Returns a text that is the same for the same order: it has the products, shopper, addresses and payment. Devices
 * store a digest of this text. Never change the sequence of its parts: otherwise devices don't recognise their
 * unanswered orders after an update.
 */
function getIdentifyingText([customerId, customer, order]: OrderArguments): string {
  const { phone_number, payment_method, address, billing_address } = customer
  const addresses = [address, billing_address].map(addressParts)
  return JSON.stringify([customerId, phone_number, payment_method, addresses, order])
}

function addressParts(address: AddressRecord = {}) {
  const { street_address, apt, city, state, zipcode } = address
  return [street_address, apt, city, state, zipcode]
}
