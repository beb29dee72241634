import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { type Orvix, orvix } from '../client/orvix'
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

type Sent = Parameters<Orvix['placeOrder']>
type Order = [...order: Sent, kept?: ConfirmationDetails]
type Answer = ApiResult<PlacedOrderAnswer>

/**
 * From the tap on "Place order" to an answer that holds, and no order placed twice.
 *
 * An answer can get lost, and the order be there all the same. It stays open then, also over a
 * reload, until the history shows it, which is its answer. While nobody knows, another one is sent
 * only when the shopper says so.
 */
export class Placement {
  private underWay?: { what: string; answer: Promise<Answer> }
  private readonly orders = new TabOrders()

  /** For a screen to read whenever it is drawn. */
  state(customerId: string, merchantId: string): PlacementState {
    if (this.underWay) return 'under way'
    return this.orders.state(new OrderMemory(customerId, merchantId))
  }

  /** What other tabs have ordered is no longer in the cart of this one. */
  markOrdersSeen() {
    this.orders.markOrdersSeen()
  }

  place(...order: Order): Promise<Answer> {
    const wish = wishOf(order)
    return this.alone(wish, news =>
      wish.memory.openOrder ? find(wish.memory, wish) : this.send(wish, news),
    )
  }

  /**
   * After the shopper's own "order again". If the last order turns up now, that is the answer: she did
   * not know of it when she said so.
   */
  placeAgain(...order: Order): Promise<Answer> {
    const wish = wishOf(order)
    return this.alone(wish, news => this.send(wish, news))
  }

  private async send(wish: Wish, news: () => string | undefined): Promise<Answer> {
    let answer: Answer | undefined
    try {
      const [before] = await Promise.all([
        newestOrders(wish.memory.merchantId, 15),
        cartPosts().pause(),
      ])
      const id = news()
      if (id) return refusal(alreadyOrderedText({ id }))
      answer = answerIn(before, wish.memory, wish) ?? (await post(wish, before))
      return answer
    } finally {
      cartPosts().resume(succeeded(answer) ? wish.order[2].products : [])
    }
  }

  /**
   * For a page that opens: the answer to the order that an earlier page was left with, if any. Until
   * the stored cart has come as well, what was ordered can't leave it, and must not be ordered again.
   */
  async findLostOrder(
    customerId: string,
    merchantId: string,
    storedCart?: () => Promise<unknown> | undefined,
  ): Promise<(Answer & { kept?: ConfirmationDetails }) | undefined> {
    const memory = new OrderMemory(customerId, merchantId)
    const { kept } = memory.openOrder ?? {}
    // Whoever is at it already tells of the order: a sale counts once.
    if (this.underWay || !memory.openOrder) return
    if (!isSameOrder(memory.openOrder)) return void (await forgetLost(memory))
    const found = await this.alone({ text: '', memory }, async () => {
      const answer = await find(memory)
      await storedCart?.()
      return answer
    })
    return { ...found, kept }
  }

  /** Another tap gets the answer to the first one, but only for the very same order. */
  private alone(
    { text, memory }: Pick<Wish, 'text' | 'memory'>,
    work: (news: () => string | undefined) => Promise<Answer>,
  ): Promise<Answer> {
    const { what, answer: pending } = this.underWay ?? {}
    if (pending)
      return what === text ? pending : Promise.resolve(refusal(PLACEMENT_TEXTS['under way']))
    const answer = this.settled(
      this.orders.orderInOneTab<Answer>(memory, work, refusal(PLACEMENT_TEXTS.elsewhere)),
    )
    this.underWay = { what: text, answer }
    return answer
  }

  private async settled(work: Promise<Answer>): Promise<Answer> {
    try {
      const answer = await work
      if (succeeded(answer)) this.markOrdersSeen()
      return answer
    } finally {
      this.underWay = undefined
      setTimeout(announceChange)
    }
  }
}

export const placement = service(() => new Placement())

/** An order as it was when the shopper tapped: she may go on shopping. */
interface Wish {
  order: Order
  text: string
  memory: OrderMemory
}

function wishOf(given: Order): Wish {
  const order = deepCopy(given) as Order
  const [customerId, , { products }] = order
  const merchantId = products[0]?.product.merchant_id ?? ''
  return { order, text: textOf(order), memory: new OrderMemory(customerId, merchantId) }
}

async function post(wish: Wish, before: HistoryOrderRecord[] | undefined): Promise<Answer> {
  const { order, text, memory } = wish
  const [customerId, customer, body, origin, kept] = order
  const answer = await sendOrder(memory, {
    text,
    lines: orderLineTexts(body),
    kept,
    before,
    request: orvix().placeOrder(customerId, customer, body, origin),
    idIn: ({ order }) => order?.id,
  })
  if (!answer) return find(memory, wish)
  if (!succeeded(answer)) return answer
  return arrived(memory, answer, memory.findOpenOrder(await newestOrders(memory.merchantId, 5)))
}

/** The answer to the open order, by the history; a refusal while it is not there. */
async function find(memory: OrderMemory, wish?: Wish): Promise<Answer> {
  const answer = await findWithRetries(memory, async () =>
    answerIn(await newestOrders(memory.merchantId, 5), memory, wish),
  )
  return answer ?? refusal(PLACEMENT_TEXTS.unanswered)
}

/** An hour later the history has every order: what it lacks has never arrived. */
async function forgetLost(memory: OrderMemory) {
  const { openOrder } = memory
  const history = await newestOrders(memory.merchantId, 5)
  // She may have ordered something else meanwhile.
  const isSame = memory.openOrder?.sentAt === openOrder?.sentAt
  if (history && isSame && memory.isCertainlyNotIn(history)) memory.openOrder = undefined
}

function answerIn(
  history: HistoryOrderRecord[] | undefined,
  memory: OrderMemory,
  wish?: Wish,
): Answer | undefined {
  const { openOrder } = memory
  // Fewer than before the order: when one is gone, an older one that moves up is not new.
  const found = memory.findOpenOrder(history?.slice(0, 5))
  const [order] = found
  if (!openOrder || !order) return
  if (!isSameOrder(openOrder, wish?.text)) {
    // Once she has heard of it, she may order one more.
    if (openOrder.isKnown) return
    memory.openOrder = { ...openOrder, isKnown: true }
    return refusal(alreadyOrderedText(order))
  }
  const { phone_number: phone, address: delivery_address } = wish?.order[1] ?? {}
  const data = { order: { ...order }, user: { phone, delivery_address } }
  return arrived(memory, { result: API_ERROR.success, data }, found)
}

/**
 * Where a connection breaks, browsers send the request again by themselves, and so may the shopper.
 * A second order that came of it is at least not kept from her.
 */
function arrived(memory: OrderMemory, answer: Answer, found: HistoryOrderRecord[]): Answer {
  const order = answer.data?.order
  const ids = new Set([order, ...found].flatMap(one => one?.id ?? []))
  memory.closeOpenOrder([...ids])
  if (order && ids.size > 1)
    order.transaction_note = [order.transaction_note, ORDERED_TWICE_TEXT].join(' ').trim()
  return answer
}

/** All that makes two orders the same one: what, for whom, to where, and how it is paid. */
function textOf([customerId, customer, order]: Order): string {
  const { phone_number, payment_method, address, billing_address } = customer
  const places = [address, billing_address].map(placeOf)
  return JSON.stringify([customerId, phone_number, payment_method, places, order])
}

function placeOf(address: AddressRecord = {}) {
  const { street_address, apt, city, state, zipcode } = address
  return [street_address, apt, city, state, zipcode]
}
