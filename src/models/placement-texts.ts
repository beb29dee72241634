import { API_ERROR } from '../client/api-result'
import { shortId } from '../tools/short-id'

/**
 * - `ready`: an order can be placed.
 * - `under way`: one waits for its answer.
 * - `elsewhere`: another tab waits for one.
 * - `unanswered`: the last one got none. Only the shopper can say whether to order again.
 */
export type PlacementState = 'ready' | 'under way' | 'elsewhere' | 'unanswered'

/** What the shopper is told of the last order while another one can't simply be placed. */
export const PLACEMENT_TEXTS: Record<PlacementState, string> = {
  ready: '',
  'under way':
    'Your last order is still on its way to the store. Please wait for its answer before you place another one.',
  elsewhere:
    'Your order is on its way to the store from another window. Please wait for its answer before you place another one.',
  unanswered:
    'The store did not answer, so we do not know whether it has your order. Please look into your order history before you order again.',
}

export const ORDERED_TWICE_TEXT =
  'The store has this order more than once. Please call the store if you want it only once.'

export function alreadyOrderedText({ id, short_id }: { id: string; short_id?: string }): string {
  return `The store has your last order, number ${short_id ?? shortId(id)}. Order again only if you want this one as well.`
}

/** An answer of our own, in place of the backend's. */
export function refusal(description: string) {
  return { result: API_ERROR.invalidTransaction, description }
}
