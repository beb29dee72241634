import { type ApiResult, succeeded } from '../client/api-result'
import { digest } from '../tools/digest'
import { waitAtMost } from '../tools/wait-at-most'
import type { OrderMemory, UnansweredOrder } from './order-memory'

/**
 * Timeout in ms for the store's answer to an order. Then the order is looked for in the store's list of orders.
 * In all, an order from the cart takes less than two minutes.
 */
const ANSWER_TIMEOUT_MS = 90_000
/** In ms: the pause before each search for an order in the store's list. The list may show an order late. */
const ORDER_SEARCH_PAUSES_MS = [0, 1_000, 2_000, 4_000]
/** If the shopper places the same order again within this time, it counts as a second try of that order. */
const COUNTS_AS_RETRY_MS = 60 * 60_000

/** An order whose request was just sent. */
interface SentOrder<Data> extends Pick<UnansweredOrder, 'lines' | 'kept'> {
  /** All that identifies the order, as a text: the same order placed again has the same text. */
  identifyingText: string
  /** The orders that the store listed before this one; undefined if the list could not be loaded. */
  earlierOrders?: readonly { id: string }[]
  pendingAnswer: Promise<ApiResult<Data>>
  getOrderId(data: Data): string | undefined
}

/**
 * Stores an order on the device as unanswered, and waits for the store's answer.
 *
 * Resolves to undefined if no answer comes. The store may have the order all the same, so the device keeps it
 * until the store lists it or the shopper orders again.
 */
export async function waitForOrderAnswer<Data>(
  memory: OrderMemory,
  { identifyingText, lines, kept, earlierOrders, pendingAnswer, getOrderId }: SentOrder<Data>,
): Promise<ApiResult<Data> | undefined> {
  const last = memory.unansweredOrder
  memory.unansweredOrder = {
    mark: digest(identifyingText),
    lines,
    before: earlierOrders?.map(({ id }) => id),
    sentAt: Date.now(),
    kept,
  }
  const answer = await waitAtMost(ANSWER_TIMEOUT_MS, pendingAnswer)
  if (answer?.result == null) return undefined
  // A success without an order id counts as no answer: the caller then searches the store's list.
  if (succeeded(answer)) return answer.data && getOrderId(answer.data) ? answer : undefined
  memory.unansweredOrder = last // This order was refused, but an earlier one may still be unanswered.
  return answer
}

/**
 * Calls `search` several times, because the store may be late to list an order that it has received. If the
 * list couldn't be loaded before the order was sent, nobody can tell which orders are new, and `search` isn't
 * called.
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
export function isRecent({ sentAt }: UnansweredOrder): boolean {
  return Math.abs(Date.now() - sentAt) <= COUNTS_AS_RETRY_MS
}

/** Whether the order that `identifyingText` describes is a second try of the unanswered order. */
export function isSecondTry(unansweredOrder: UnansweredOrder, identifyingText: string): boolean {
  return isRecent(unansweredOrder) && unansweredOrder.mark === digest(identifyingText)
}
