import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type BackendClient, orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { HistoryOrderRecord, PlacedOrderAnswer } from '../client/records/order'
import { announceChange } from '../tools/changes'
import { deepCopy } from '../tools/same-content'
import { service } from '../tools/service'
import { cartPosts } from './cart-posts'
import {
  alreadyOrderedText,
  LAST_ORDER_TEXTS,
  type LastOrderState,
  ORDERED_TWICE_TEXT,
  refusal,
} from './last-order-texts'
import { OneTabOrders } from './one-tab'
import { findListedOrder, isSameOrder, waitForOrderAnswer } from './order-answer'
import { loadNewestOrders } from './order-history'
import { type ConfirmationDetails, OrderMemory, orderLineTexts } from './order-memory'

type OrderArguments = [
  ...order: Parameters<BackendClient['placeOrder']>,
  kept?: ConfirmationDetails,
]
type Answer = ApiResult<PlacedOrderAnswer>

/**
 * Places the order of a cart, and never places it twice.
 *
 * When an answer gets lost, the store may have the order all the same. That order stays "open", also
 * after a reload, until the shopper's order history lists it: the history then takes the place of the
 * answer. While an order is open, the next tap looks for it, and only the shopper's own "Order again"
 * sends another.
 */
export class OrderPlacement {
  private pending?: { text: string; answer: Promise<Answer> }
  private readonly oneTabOrders = new OneTabOrders()

  /** Whether an order can be placed now, and if not, why. Screens call this whenever they are drawn. */
  state(customerId: string, merchantId: string): LastOrderState {
    if (this.pending) return 'under way'
    return this.oneTabOrders.state(new OrderMemory(customerId, merchantId))
  }

  /** To call when the bottles that other tabs have ordered are no longer in this tab's cart. */
  markCartUpToDate() {
    this.oneTabOrders.markCartUpToDate()
  }

  place(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, newOrderId =>
      order.memory.unansweredOrder
        ? findAnswer(order.memory, order)
        : this.placeNewOrder(order, newOrderId),
    )
  }

  /**
   * For the shopper's own "Order again". If the history lists the open order now, that order is the answer
   * and nothing is sent: the shopper did not know that the store has it.
   */
  orderAgain(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, newOrderId => this.placeNewOrder(order, newOrderId))
  }

  private async placeNewOrder(
    order: OrderSnapshot,
    newOrderId: () => string | undefined,
  ): Promise<Answer> {
    let answer: Answer | undefined
    try {
      const [before] = await Promise.all([
        loadNewestOrders(order.memory.merchantId, 15),
        cartPosts().pause(),
      ])
      // Another tab may have placed an order just before this tap: then nothing is sent.
      const id = newOrderId()
      if (id) return refusal(alreadyOrderedText({ id }))
      answer = answerInHistory(before, order.memory, order) ?? (await sendRequest(order, before))
      return answer
    } finally {
      cartPosts().resume(succeeded(answer) ? order.args[2].products : [])
    }
  }

  /**
   * To call when a page opens. Resolves to the answer to an order that an earlier page was waiting for, if
   * there is one. This also waits until the stored cart has loaded: only then can the ordered bottles be
   * removed from the cart, and until then they must not be ordered again.
   */
  async findLostOrder(
    customerId: string,
    merchantId: string,
    storedCart?: () => Promise<unknown> | undefined,
  ): Promise<(Answer & { kept?: ConfirmationDetails }) | undefined> {
    const memory = new OrderMemory(customerId, merchantId)
    const { kept } = memory.unansweredOrder ?? {}
    // A call that is still pending will report this order, and a sale must be reported only once.
    if (this.pending || !memory.unansweredOrder) return
    if (!isSameOrder(memory.unansweredOrder)) return void (await forgetIfLost(memory))
    const found = await this.runAlone({ identity: '', memory }, async () => {
      const answer = await findAnswer(memory)
      await storedCart?.()
      return answer
    })
    return { ...found, kept }
  }

  /**
   * Runs one call at a time. A second tap on the same order gets the answer to the first tap; any other order
   * is refused meanwhile.
   */
  private runAlone(
    { identity, memory }: Pick<OrderSnapshot, 'identity' | 'memory'>,
    work: (newOrderId: () => string | undefined) => Promise<Answer>,
  ): Promise<Answer> {
    const { pending } = this
    if (pending) {
      const isSame = pending.text === identity
      return isSame ? pending.answer : Promise.resolve(refusal(LAST_ORDER_TEXTS['under way']))
    }
    const answer = this.clearPendingAfter(
      this.oneTabOrders.orderInOneTab<Answer>(
        memory,
        work,
        refusal(LAST_ORDER_TEXTS['in another tab']),
      ),
    )
    this.pending = { text: identity, answer }
    return answer
  }

  private async clearPendingAfter(work: Promise<Answer>): Promise<Answer> {
    try {
      const answer = await work
      if (succeeded(answer)) this.markCartUpToDate()
      return answer
    } finally {
      this.pending = undefined
      setTimeout(announceChange)
    }
  }
}

export const orderPlacement = service(() => new OrderPlacement())

/** An order as it was when the shopper tapped. The cart may change before the order is sent. */
interface OrderSnapshot {
  args: OrderArguments
  identity: string
  memory: OrderMemory
}

function snapshotOf(given: OrderArguments): OrderSnapshot {
  const args = deepCopy(given) as OrderArguments
  const [customerId, , { products }] = args
  const merchantId = products[0]?.product.merchant_id ?? ''
  return { args, identity: identityOf(args), memory: new OrderMemory(customerId, merchantId) }
}

async function sendRequest(
  order: OrderSnapshot,
  before: HistoryOrderRecord[] | undefined,
): Promise<Answer> {
  const { args, identity, memory } = order
  const [customerId, customer, body, origin, kept] = args
  const answer = await waitForOrderAnswer(memory, {
    identity: identity,
    lines: orderLineTexts(body),
    kept,
    before,
    request: orvix().placeOrder(customerId, customer, body, origin),
    orderIdIn: ({ order }) => order?.id,
  })
  if (!answer) return findAnswer(memory, order)
  if (!succeeded(answer)) return answer
  return confirmOrder(
    memory,
    answer,
    memory.findUnansweredOrder(await loadNewestOrders(memory.merchantId, 5)),
  )
}

/** The answer to the open order, made from the history; a refusal if the history doesn't list it. */
async function findAnswer(memory: OrderMemory, order?: OrderSnapshot): Promise<Answer> {
  const answer = await findListedOrder(memory, async () =>
    answerInHistory(await loadNewestOrders(memory.merchantId, 5), memory, order),
  )
  return answer ?? refusal(LAST_ORDER_TEXTS.unanswered)
}

/** For an open order that is over an hour old: if the history doesn't list it, it never reached the store. */
async function forgetIfLost(memory: OrderMemory) {
  const { unansweredOrder } = memory
  const history = await loadNewestOrders(memory.merchantId, 5)
  // The shopper may have placed another order meanwhile.
  const isSame = memory.unansweredOrder?.sentAt === unansweredOrder?.sentAt
  if (history && isSame && memory.isOrderCertainlyMissing(history))
    memory.unansweredOrder = undefined
}

function answerInHistory(
  history: HistoryOrderRecord[] | undefined,
  memory: OrderMemory,
  order?: OrderSnapshot,
): Answer | undefined {
  const { unansweredOrder } = memory
  // Only the newest 5 are searched, while 15 were noted before this order was sent: so an old order that
  // moves up the list, when another one is deleted, isn't taken for a new one.
  const found = memory.findUnansweredOrder(history?.slice(0, 5))
  const [listed] = found
  if (!unansweredOrder || !listed) return
  if (!isSameOrder(unansweredOrder, order?.identity)) {
    // The shopper knows of that order already, and wants another one.
    if (unansweredOrder.isKnown) return
    memory.unansweredOrder = { ...unansweredOrder, isKnown: true }
    return refusal(alreadyOrderedText(listed))
  }
  const { phone_number: phone, address: delivery_address } = order?.args[1] ?? {}
  const data = { order: { ...listed }, user: { phone, delivery_address } }
  return confirmOrder(memory, { result: API_ERROR.success, data }, found)
}

/**
 * Closes the open order. When a connection breaks, browsers may repeat the request by themselves: if the
 * store has the order twice, the shopper is told.
 */
function confirmOrder(memory: OrderMemory, answer: Answer, found: HistoryOrderRecord[]): Answer {
  const order = answer.data?.order
  const ids = new Set([order, ...found].flatMap(one => one?.id ?? []))
  memory.markConfirmed([...ids])
  if (order && ids.size > 1)
    order.transaction_note = [order.transaction_note, ORDERED_TWICE_TEXT].join(' ').trim()
  return answer
}

/**
 * Identifies an order by its products, shopper, addresses and payment. Devices store a digest of this text:
 * if the sequence of its parts changes, open orders aren't recognised after an update.
 */
function identityOf([customerId, customer, order]: OrderArguments): string {
  const { phone_number, payment_method, address, billing_address } = customer
  const addresses = [address, billing_address].map(addressParts)
  return JSON.stringify([customerId, phone_number, payment_method, addresses, order])
}

function addressParts(address: AddressRecord = {}) {
  const { street_address, apt, city, state, zipcode } = address
  return [street_address, apt, city, state, zipcode]
}
