import { API_ERROR } from '../client/api-result'
import { shortId } from '../tools/short-id'

/**
 * Whether the shopper can place an order now:
 * - `ready`: yes.
 * - `under way`: no, because this tab waits for the answer to an order.
 * - `in another tab`: no, because another tab waits for the answer to an order.
 * - `unanswered`: the last order got no answer. Only the shopper can decide to order again.
 */
export type OrderingState = 'ready' | 'under way' | 'in another tab' | 'unanswered'

/** Why no other order can be placed now. The checkout shows this to the shopper. */
export const CANNOT_ORDER_TEXTS: Record<OrderingState, string> = {
  ready: '',
  'under way':
    'Your last order is still on its way to the store. Please wait for its answer before you place another one.',
  'in another tab':
    'Your order is on its way to the store from another window. Please wait for its answer before you place another one.',
  unanswered:
    'The store did not answer, so we do not know whether it has your order. Please look into your order history before you order again.',
}

export const ORDERED_TWICE_TEXT =
  'The store has this order more than once. Please call the store if you want it only once.'

export function alreadyOrderedText({ id, short_id }: { id: string; short_id?: string }): string {
  return `The store has your last order, number ${short_id ?? shortId(id)}. Order again only if you want this one as well.`
}

/** Creates a refusal by our own code, in the form of the backend's refusals. */
export function createRefusal(description: string) {
  return { result: API_ERROR.invalidTransaction, description }
}
