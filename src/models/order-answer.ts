import { type ApiResult, succeeded } from '../client/api-result'
import { digest } from '../tools/digest'
import { waitAtMost } from '../tools/wait-at-most'
import type { OrderMemory, UnansweredOrder } from './order-memory'

/**
 * In ms: how long to wait for the store's answer to an order, before the order is looked for in the order history. With
 * this search, the shopper knows after two minutes at the latest.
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
interface SentOrder<Data> extends Pick<UnansweredOrder, 'lines' | 'kept'> {
  /** A text that is the same if the shopper places the same order again. */
  identifyingText: string
  /** The newest orders in the history before this one. Undefined if the history could not be loaded. */
  earlierOrders?: readonly { id: string }[]
  pendingAnswer: Promise<ApiResult<Data>>
  getOrderId(data: Data): string | undefined
}

/**
 * Stores an order on the device as unanswered, and waits for the store's answer. Resolves to undefined if no answer
 * comes. The order then stays unanswered: `OrderMemory` explains what that means.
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
  // A success without an order id counts as no answer: the caller then looks into the order history.
  if (succeeded(answer)) return answer.data && getOrderId(answer.data) ? answer : undefined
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
export function isRecent({ sentAt }: UnansweredOrder): boolean {
  return Math.abs(Date.now() - sentAt) <= COUNTS_AS_RETRY_MS
}

/** Whether the order that `identifyingText` describes is a second try of the unanswered order. */
export function isSecondTry(unansweredOrder: UnansweredOrder, identifyingText: string): boolean {
  return isRecent(unansweredOrder) && unansweredOrder.mark === digest(identifyingText)
}
