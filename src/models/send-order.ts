import { type ApiResult, succeeded } from '../client/api-result'
import { digest } from '../tools/digest'
import { withTimeout } from '../tools/with-timeout'
import type { OpenOrder, OrderMemory } from './order-memory'

/** A shopper waits for two minutes at most: this, the store's list and its pauses take less. */
const ANSWERED_WITHIN = 90_000
/** The store may list an order some moments late. */
const PATIENTLY = [0, 1_000, 2_000, 4_000]
/** Whoever orders the same after this time wants more of it, not the answer to the last order. */
const SAME_WISH_FOR = 60 * 60_000

/** An order on its way to the store. */
interface Sending<Data> extends Pick<OpenOrder, 'lines' | 'kept'> {
  /** All that makes two orders the same one. */
  text: string
  /** What the store had before; nothing when it did not say. */
  before?: readonly { id: string }[]
  request: Promise<ApiResult<Data>>
  idIn(data: Data): string | undefined
}

/**
 * The store's answer. Without one the order may be there all the same: it stays open then, also over a
 * reload, until the store lists it.
 */
export async function sendOrder<Data>(
  memory: OrderMemory,
  { text, lines, kept, before, request, idIn }: Sending<Data>,
): Promise<ApiResult<Data> | undefined> {
  const last = memory.openOrder
  memory.openOrder = {
    mark: digest(text),
    lines,
    before: before?.map(({ id }) => id),
    sentAt: Date.now(),
    kept,
  }
  const answer = await withTimeout(ANSWERED_WITHIN, request)
  if (answer?.result == null) return undefined
  // What names neither an order nor a refusal is no answer: only the store's list knows of an order then.
  if (succeeded(answer)) return answer.data && idIn(answer.data) ? answer : undefined
  memory.openOrder = last // Nobody knows more of that one than before.
  return answer
}

/** Looks for the open order until the store lists it, as long as that may take. */
export async function findWithRetries<Answer>(
  memory: OrderMemory,
  look: () => Promise<Answer | undefined>,
): Promise<Answer | undefined> {
  for (const pause of memory.openOrder?.before ? PATIENTLY : []) {
    await new Promise(resolve => setTimeout(resolve, pause))
    const answer = await look()
    if (answer) return answer
  }
}

/** Whether an open order is the one that is wished for now. Without a text, any recent one is. */
export function isSameOrder({ mark, sentAt }: OpenOrder, text?: string): boolean {
  if (Math.abs(Date.now() - sentAt) > SAME_WISH_FOR) return false
  return text === undefined || mark === digest(text)
}
