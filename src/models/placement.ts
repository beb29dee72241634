import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type BackendClient, orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { HistoryOrderRecord, PlacedOrderAnswer } from '../client/records/order'
import { announceChange } from '../tools/changes'
import { deepCopy } from '../tools/same-content'
import { service } from '../tools/service'
import { cartPosts } from './cart-posts'
import { TabOrders } from './one-tab'
import { newestOrders } from './order-history'
import { type ConfirmationDetails, OrderMemory, orderLineTexts } from './order-memory'
import {
  alreadyOrderedText,
  ORDERED_TWICE_TEXT,
  PLACEMENT_TEXTS,
  type PlacementState,
  refusal,
} from './placement-texts'
import { findWithRetries, isSameOrder, sendOrder } from './send-order'

export { PLACEMENT_TEXTS, type PlacementState }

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
export class Placement {
  private pending?: { text: string; answer: Promise<Answer> }
  private readonly tabOrders = new TabOrders()

  /** Whether an order can be placed now, and if not, why. Screens call this whenever they are drawn. */
  state(customerId: string, merchantId: string): PlacementState {
    if (this.pending) return 'under way'
    return this.tabOrders.state(new OrderMemory(customerId, merchantId))
  }

  /** To call when the bottles that other tabs have ordered are no longer in this tab's cart. */
  markOrdersSeen() {
    this.tabOrders.markOrdersSeen()
  }

  place(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, newOrderId =>
      order.memory.openOrder ? findAnswer(order.memory, order) : this.send(order, newOrderId),
    )
  }

  /**
   * For the shopper's own "Order again". If the history lists the open order now, that order is the answer
   * and nothing is sent: the shopper did not know that the store has it.
   */
  retryOrder(...args: OrderArguments): Promise<Answer> {
    const order = snapshotOf(args)
    return this.runAlone(order, newOrderId => this.send(order, newOrderId))
  }

  private async send(order: OrderSnapshot, newOrderId: () => string | undefined): Promise<Answer> {
    let answer: Answer | undefined
    try {
      const [before] = await Promise.all([
        newestOrders(order.memory.merchantId, 15),
        cartPosts().pause(),
      ])
      // Another tab may have placed an order just before this tap: then nothing is sent.
      const id = newOrderId()
      if (id) return refusal(alreadyOrderedText({ id }))
      answer = answerInHistory(before, order.memory, order) ?? (await post(order, before))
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
    const { kept } = memory.openOrder ?? {}
    // A call that is still pending will report this order, and a sale must be reported only once.
    if (this.pending || !memory.openOrder) return
    if (!isSameOrder(memory.openOrder)) return void (await forgetIfLost(memory))
    const found = await this.runAlone({ text: '', memory }, async () => {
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
    { text, memory }: Pick<OrderSnapshot, 'text' | 'memory'>,
    work: (newOrderId: () => string | undefined) => Promise<Answer>,
  ): Promise<Answer> {
    const { pending } = this
    if (pending) {
      const isSame = pending.text === text
      return isSame ? pending.answer : Promise.resolve(refusal(PLACEMENT_TEXTS['under way']))
    }
    const answer = this.finish(
      this.tabOrders.orderInOneTab<Answer>(memory, work, refusal(PLACEMENT_TEXTS.elsewhere)),
    )
    this.pending = { text, answer }
    return answer
  }

  private async finish(work: Promise<Answer>): Promise<Answer> {
    try {
      const answer = await work
      if (succeeded(answer)) this.markOrdersSeen()
      return answer
    } finally {
      this.pending = undefined
      setTimeout(announceChange)
    }
  }
}

export const placement = service(() => new Placement())

/** An order as it was when the shopper tapped. The cart may change before the order is sent. */
interface OrderSnapshot {
  args: OrderArguments
  text: string
  memory: OrderMemory
}

function snapshotOf(given: OrderArguments): OrderSnapshot {
  const args = deepCopy(given) as OrderArguments
  const [customerId, , { products }] = args
  const merchantId = products[0]?.product.merchant_id ?? ''
  return { args, text: textOf(args), memory: new OrderMemory(customerId, merchantId) }
}

async function post(
  order: OrderSnapshot,
  before: HistoryOrderRecord[] | undefined,
): Promise<Answer> {
  const { args, text, memory } = order
  const [customerId, customer, body, origin, kept] = args
  const answer = await sendOrder(memory, {
    text,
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
    memory.findOpenOrder(await newestOrders(memory.merchantId, 5)),
  )
}

/** The answer to the open order, made from the history; a refusal if the history doesn't list it. */
async function findAnswer(memory: OrderMemory, order?: OrderSnapshot): Promise<Answer> {
  const answer = await findWithRetries(memory, async () =>
    answerInHistory(await newestOrders(memory.merchantId, 5), memory, order),
  )
  return answer ?? refusal(PLACEMENT_TEXTS.unanswered)
}

/** For an open order that is over an hour old: if the history doesn't list it, it never reached the store. */
async function forgetIfLost(memory: OrderMemory) {
  const { openOrder } = memory
  const history = await newestOrders(memory.merchantId, 5)
  // The shopper may have placed another order meanwhile.
  const isSame = memory.openOrder?.sentAt === openOrder?.sentAt
  if (history && isSame && memory.isCertainlyNotIn(history)) memory.openOrder = undefined
}

function answerInHistory(
  history: HistoryOrderRecord[] | undefined,
  memory: OrderMemory,
  order?: OrderSnapshot,
): Answer | undefined {
  const { openOrder } = memory
  // Only the newest 5 are searched, while 15 were noted before this order was sent: so an old order that
  // moves up the list, when another one is deleted, isn't taken for a new one.
  const found = memory.findOpenOrder(history?.slice(0, 5))
  const [listed] = found
  if (!openOrder || !listed) return
  if (!isSameOrder(openOrder, order?.text)) {
    // The shopper knows of that order already, and wants another one.
    if (openOrder.isKnown) return
    memory.openOrder = { ...openOrder, isKnown: true }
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
  memory.closeOpenOrder([...ids])
  if (order && ids.size > 1)
    order.transaction_note = [order.transaction_note, ORDERED_TWICE_TEXT].join(' ').trim()
  return answer
}

/**
 * Identifies an order by its products, shopper, addresses and payment. Devices store a digest of this text:
 * if the sequence of its parts changes, open orders aren't recognised after an update.
 */
function textOf([customerId, customer, order]: OrderArguments): string {
  const { phone_number, payment_method, address, billing_address } = customer
  const addresses = [address, billing_address].map(addressParts)
  return JSON.stringify([customerId, phone_number, payment_method, addresses, order])
}

function addressParts(address: AddressRecord = {}) {
  const { street_address, apt, city, state, zipcode } = address
  return [street_address, apt, city, state, zipcode]
}
