import { type ApiResult, succeeded } from '../client/api-result'
import { digest } from '../tools/digest'
import { waitAtMost } from '../tools/wait-at-most'
import type { ConfirmationDetails, OrderMemory, UnansweredOrder } from './order-memory'

/**
 * In ms: how long to wait for the store's answer to an order, before the order is looked for in the order history.
 * Together with this search, the shopper waits two minutes at most.
 */
const ANSWER_TIMEOUT_MS = 90_000
/** In ms: the pause before each search in the order history, which may list a new order some seconds late. */
const ORDER_SEARCH_PAUSES_MS = [0, 1_000, 2_000, 4_000]
/**
 * In ms: if the shopper places the same order again within this time, they are trying again. Later, they want the same
 * bottles once more.
 */
const COUNTS_AS_RETRY_MS = 60 * 60_000

/** An order that was sent a moment ago. */
interface SentOrder<Data> {
  /** A text that is the same if the shopper places the same order again. */
  identifyingText: string
  /** The newest orders in the history before this one. Undefined if the history could not be loaded. */
  earlierOrders?: readonly { id: string }[]
  /** Quantity and product id of each line. Empty for items that are sold without a cart. */
  productLines: string[]
  confirmationDetails?: ConfirmationDetails
  pendingAnswer: Promise<ApiResult<Data>>
  getOrderId(data: Data): string | undefined
}

/**
 * Stores an order on the device as unanswered, and waits for the store's answer. Resolves to undefined if no answer
 * comes. The order then stays unanswered: it will be looked for in the history before the shopper can send another one.
 */
export async function waitForOrderAnswer<Data>(
  memory: OrderMemory,
  order: SentOrder<Data>,
): Promise<ApiResult<Data> | undefined> {
  const last = memory.unansweredOrder
  memory.unansweredOrder = {
    mark: digest(order.identifyingText),
    lines: order.productLines,
    before: order.earlierOrders?.map(({ id }) => id),
    sentAt: Date.now(),
    kept: order.confirmationDetails,
  }
  const answer = await waitAtMost(ANSWER_TIMEOUT_MS, order.pendingAnswer)
  if (answer?.result == null) return undefined
  // A success without an order id counts as no answer: the caller then looks into the order history.
  if (succeeded(answer)) return answer.data && order.getOrderId(answer.data) ? answer : undefined
  memory.unansweredOrder = last // This order was refused, but an earlier one may still be unanswered.
  return answer
}

/**
 * Calls `search` until it finds the unanswered order, four times at most. Doesn't call it if the history could not be
 * loaded before the order was sent: then an older order could be taken for this one.
 */
export async function repeatOrderSearch<Answer>(
  memory: OrderMemory,
  search: () => Promise<Answer | undefined>,
): Promise<Answer | undefined> {
  for (const pause of memory.unansweredOrder?.before ? ORDER_SEARCH_PAUSES_MS : []) {
    await new Promise(resolve => setTimeout(resolve, pause))
    const answer = await search()
    if (answer) return answer
  }
}

/** Whether the order was sent within the last hour. */
export function wasSentWithinAnHour({ sentAt }: UnansweredOrder): boolean {
  return Math.abs(Date.now() - sentAt) <= COUNTS_AS_RETRY_MS
}

/** Whether the order that `identifyingText` describes is a second try of the unanswered order. */
export function isSecondTry(unansweredOrder: UnansweredOrder, identifyingText: string): boolean {
  return wasSentWithinAnHour(unansweredOrder) && unansweredOrder.mark === digest(identifyingText)
}
