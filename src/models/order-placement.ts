import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type BackendClient, orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { HistoryOrderRecord, PlacedOrderAnswer } from '../client/records/order'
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
import { isRecent, isSecondTry, repeatOrderSearch, waitForOrderAnswer } from './order-answer'
import { loadNewestOrders } from './order-history'
import { OrderLock } from './order-lock'
import { type ConfirmationDetails, OrderMemory, toLineTexts } from './order-memory'

type OrderArguments = [
  ...order: Parameters<BackendClient['placeOrder']>,
  confirmationDetails?: ConfirmationDetails,
]
type Answer = ApiResult<PlacedOrderAnswer>

/**
 * Places the order of a cart, and never places it twice.
 *
 * When the answer to an order gets lost, the store may have the order all the same. The order then counts as
 * unanswered, also after a reload, until the shopper's order history lists it. Meanwhile a tap on "Place Order"
 * only looks for the unanswered order in the history. Only the shopper's own "Order again" sends another one.
 */
export class OrderPlacement {
  private pending?: { identifyingText: string; answer: Promise<Answer> }
  private readonly orderLock = new OrderLock()

  /** Whether an order can be placed now, and if not, why. Screens call this whenever they are drawn. */
  getOrderingState(customerId: string, merchantId: string): OrderingState {
    if (this.pending) return 'under way'
    return this.orderLock.getOrderingState(new OrderMemory(customerId, merchantId))
  }

  /**
   * To call when the bottles that other tabs have ordered are no longer in this tab's cart. Until this call,
   * this tab's next order is refused once, because it could order the same bottles again.
   */
  markOrderedBottlesRemoved() {
    this.orderLock.acknowledgeOrders()
  }

  /** Sends the order. If the last order is unanswered, this sends nothing, and looks for that order. */
  place(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, findOtherTabsOrderId =>
      order.memory.unansweredOrder
        ? searchUnansweredOrder(order.memory, order)
        : this.placeNewOrder(order, findOtherTabsOrderId),
    )
  }

  /**
   * Sends another order after a tap on "Order again", although the last one is unanswered. If the order history
   * now lists the last order, the shopper is first told that the store has it, and nothing is sent.
   */
  retryUnansweredOrder(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, findOtherTabsOrderId =>
      this.placeNewOrder(order, findOtherTabsOrderId),
    )
  }

  private async placeNewOrder(
    order: OrderSnapshot,
    findOtherTabsOrderId: () => string | undefined,
  ): Promise<Answer> {
    let answer: Answer | undefined
    try {
      const [earlierOrders] = await Promise.all([
        loadNewestOrders(order.memory.merchantId, 15),
        cartSender().pause(),
      ])
      const id = findOtherTabsOrderId()
      if (id) return createRefusal(alreadyOrderedText({ id }))
      answer =
        resolveUnansweredOrder(earlierOrders, order.memory, order) ??
        (await sendRequest(order, earlierOrders))
      return answer
    } finally {
      cartSender().resume(succeeded(answer) ? order.args[2].products : [])
    }
  }

  /**
   * To call when a page opens. If an earlier page was closed or reloaded while it waited for an order, this
   * looks for that order in the history and resolves to its answer.
   *
   * `storedCart` loads the shopper's cart from the backend. The bottles of the found order can be removed from
   * the cart only after that. So until then no other order can be placed.
   */
  async findEarlierPagesOrder(
    customerId: string,
    merchantId: string,
    storedCart?: () => Promise<unknown> | undefined,
  ): Promise<(Answer & { confirmationDetails?: ConfirmationDetails }) | undefined> {
    const memory = new OrderMemory(customerId, merchantId)
    const { kept: confirmationDetails } = memory.unansweredOrder ?? {}
    // If this page itself waits for the order, `place` will return the answer. Two answers would count as two
    // sales.
    if (this.pending || !memory.unansweredOrder) return
    if (!isRecent(memory.unansweredOrder)) return void (await forgetUnlistedOrder(memory))
    const found = await this.runAlone({ identifyingText: '', memory }, async () => {
      const answer = await searchUnansweredOrder(memory)
      await storedCart?.()
      return answer
    })
    return { ...found, confirmationDetails }
  }

  /**
   * Runs `work` unless this or another tab is placing an order. A second tap on the same order gets the answer
   * to the first tap. Any other order is refused meanwhile.
   */
  private runAlone(
    { identifyingText, memory }: Pick<OrderSnapshot, 'identifyingText' | 'memory'>,
    work: (findOtherTabsOrderId: () => string | undefined) => Promise<Answer>,
  ): Promise<Answer> {
    const { pending } = this
    if (pending) {
      const isSame = pending.identifyingText === identifyingText
      return isSame
        ? pending.answer
        : Promise.resolve(createRefusal(CANNOT_ORDER_TEXTS['under way']))
    }
    const answer = this.finishWhenAnswered(
      this.orderLock.runIfFree<Answer>(
        memory,
        work,
        createRefusal(CANNOT_ORDER_TEXTS['in another tab']),
      ),
    )
    this.pending = { identifyingText, answer }
    return answer
  }

  private async finishWhenAnswered(work: Promise<Answer>): Promise<Answer> {
    try {
      const answer = await work
      if (succeeded(answer)) this.markOrderedBottlesRemoved()
      return answer
    } finally {
      this.pending = undefined
      setTimeout(announceChange)
    }
  }
}

export const orderPlacement = lazyService(() => new OrderPlacement())

/** An order as it was when the shopper tapped. The cart may change before the order is sent. */
interface OrderSnapshot {
  args: OrderArguments
  /** A text with all that identifies the order, like its products and the payment method. */
  identifyingText: string
  memory: OrderMemory
}

function snapshotOf(given: OrderArguments): OrderSnapshot {
  const args = deepCopy(given) as OrderArguments
  const [customerId, , { products }] = args
  const merchantId = products[0]?.product.merchant_id ?? ''
  return {
    args,
    identifyingText: getIdentifyingText(args),
    memory: new OrderMemory(customerId, merchantId),
  }
}

async function sendRequest(
  order: OrderSnapshot,
  earlierOrders: HistoryOrderRecord[] | undefined,
): Promise<Answer> {
  const { args, identifyingText, memory } = order
  const [customerId, customer, body, origin, confirmationDetails] = args
  const answer = await waitForOrderAnswer(memory, {
    identifyingText,
    lines: toLineTexts(body),
    kept: confirmationDetails,
    earlierOrders,
    pendingAnswer: orvix().placeOrder(customerId, customer, body, origin),
    getOrderId: ({ order }) => order?.id,
  })
  if (!answer) return searchUnansweredOrder(memory, order)
  if (!succeeded(answer)) return answer
  return markOrderAnswered(
    memory,
    answer,
    memory.findUnansweredOrder(await loadNewestOrders(memory.merchantId, 5)),
  )
}

/**
 * Looks for the unanswered order in the order history. Returns the order as if the store had answered, or a
 * refusal if the history doesn't list it.
 */
async function searchUnansweredOrder(memory: OrderMemory, order?: OrderSnapshot): Promise<Answer> {
  const answer = await repeatOrderSearch(memory, async () =>
    resolveUnansweredOrder(await loadNewestOrders(memory.merchantId, 5), memory, order),
  )
  return answer ?? createRefusal(CANNOT_ORDER_TEXTS.unanswered)
}

/** Forgets an unanswered order that is over an hour old, if the history shows that the store never got it. */
async function forgetUnlistedOrder(memory: OrderMemory) {
  const { unansweredOrder } = memory
  const history = await loadNewestOrders(memory.merchantId, 5)
  // The shopper may have placed another order meanwhile.
  const isSame = memory.unansweredOrder?.sentAt === unansweredOrder?.sentAt
  if (history && isSame && memory.isUnansweredOrderMissing(history))
    memory.unansweredOrder = undefined
}

/**
 * If the history lists the unanswered order, marks the order as answered and returns it as if the store had
 * answered.
 *
 * `order` is the order that the shopper is placing now. If it differs from the unanswered order, it is refused
 * once, and the shopper reads that the store has the unanswered one.
 */
function resolveUnansweredOrder(
  history: HistoryOrderRecord[] | undefined,
  memory: OrderMemory,
  order?: OrderSnapshot,
): Answer | undefined {
  const { unansweredOrder } = memory
  // Earlier orders with the same products must not be found. The device has stored the ids of 15 earlier
  // orders: so it recognises all that are among the 5 newest, even if some orders were deleted.
  const found = memory.findUnansweredOrder(history?.slice(0, 5))
  const [listed] = found
  if (!unansweredOrder || !listed) return
  const isSame = order
    ? isSecondTry(unansweredOrder, order.identifyingText)
    : isRecent(unansweredOrder)
  if (!isSame) {
    // The shopper was told already that the store has the unanswered order, and wants another one.
    if (unansweredOrder.isKnown) return
    memory.unansweredOrder = { ...unansweredOrder, isKnown: true }
    return createRefusal(alreadyOrderedText(listed))
  }
  const { phone_number: phone, address: delivery_address } = order?.args[1] ?? {}
  const data = { order: { ...listed }, user: { phone, delivery_address } }
  return markOrderAnswered(memory, { result: API_ERROR.success, data }, found)
}

/**
 * Remembers on this device that the store has the order. If the store has it twice, a warning is added to the
 * answer: browsers may repeat a request when a connection breaks.
 */
function markOrderAnswered(
  memory: OrderMemory,
  answer: Answer,
  found: HistoryOrderRecord[],
): Answer {
  const order = answer.data?.order
  const ids = new Set([order, ...found].flatMap(one => one?.id ?? []))
  memory.markConfirmed([...ids])
  if (order && ids.size > 1)
    order.transaction_note = [order.transaction_note, ORDERED_TWICE_TEXT].join(' ').trim()
  return answer
}

/**
 * Returns a text that identifies an order by its products, shopper, addresses and payment. Devices store a
 * digest of the text: if the sequence of its parts changes, unanswered orders aren't recognised after an
 * update.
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
