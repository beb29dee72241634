import { type ApiResult, succeeded } from '../client/api-result'
import { digest } from '../tools/digest'
import { withTimeout } from '../tools/with-timeout'
import type { OrderMemory, UnansweredOrder } from './order-memory'

/** Timeout in ms. With the search for a lost order after it, a shopper waits for less than two minutes. */
const ANSWER_TIMEOUT_MS = 90_000
/** Pauses in ms before each look into the store's list of orders, which may show an order late. */
const SEARCH_PAUSES_MS = [0, 1_000, 2_000, 4_000]
/** In ms: the same order placed after this time is another order, not a second try. */
const SAME_ORDER_MS = 60 * 60_000

/** An order that is being sent. */
interface SentOrder<Data> extends Pick<UnansweredOrder, 'lines' | 'kept'> {
  /** Everything that identifies the order: the same order placed again has the same text. */
  identity: string
  /** The orders that the store listed before this one; undefined if the list could not be loaded. */
  before?: readonly { id: string }[]
  request: Promise<ApiResult<Data>>
  orderIdIn(data: Data): string | undefined
}

/**
 * Resolves to the store's answer, or to undefined if there is none. The store may have the order all the
 * same: so it stays open, also after a reload, until the store lists it.
 */
export async function waitForOrderAnswer<Data>(
  memory: OrderMemory,
  { identity, lines, kept, before, request, orderIdIn }: SentOrder<Data>,
): Promise<ApiResult<Data> | undefined> {
  const last = memory.unansweredOrder
  memory.unansweredOrder = {
    mark: digest(identity),
    lines,
    before: before?.map(({ id }) => id),
    sentAt: Date.now(),
    kept,
  }
  const answer = await withTimeout(ANSWER_TIMEOUT_MS, request)
  if (answer?.result == null) return undefined
  // A success without an order id counts as no answer: then the store's list has to show the order.
  if (succeeded(answer)) return answer.data && orderIdIn(answer.data) ? answer : undefined
  memory.unansweredOrder = last // This order was refused; an earlier one may still be open.
  return answer
}

/**
 * Looks for the open order several times, because the store may list it late. Without the list from before
 * the order, the order can't be recognised: then this doesn't look at all.
 */
export async function findListedOrder<Answer>(
  memory: OrderMemory,
  look: () => Promise<Answer | undefined>,
): Promise<Answer | undefined> {
  for (const pause of memory.unansweredOrder?.before ? SEARCH_PAUSES_MS : []) {
    await new Promise(resolve => setTimeout(resolve, pause))
    const answer = await look()
    if (answer) return answer
  }
}

/** Whether an open order is recent and has this text. Without `text`, whether it is recent. */
export function isSameOrder({ mark, sentAt }: UnansweredOrder, text?: string): boolean {
  if (Math.abs(Date.now() - sentAt) > SAME_ORDER_MS) return false
  return text === undefined || mark === digest(text)
}
