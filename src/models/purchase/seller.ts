import type { ApiResult } from '../../client/api-result'
import type { OrderPreviewRecord } from '../../client/records/item-order'

/** Who buys. Without a card she can't pay yet. */
export interface Buyer {
  id: string
  /** A stored card's token; empty for what needs none. */
  card?: string
}

/**
 * Where one thing is sold by itself: tickets for an event, a gift card, a place in a club. Its calls
 * are those of whoever sells, because a merchant's own page has no backend client.
 */
export interface Seller<Wish, Order extends { id: string }> {
  /** By which all tabs of the browser know the thing, with its store. */
  itemKey: string
  /** `anew` before an order: then nothing that was heard earlier will do. */
  preview(wish: Wish, anew?: boolean): Promise<ApiResult<OrderPreviewRecord>>
  /** What to say where that differs from what she saw, if it may be more than the price. */
  priceChangedText?: string
  /** What of a wish its price depends on; left out, any change may cost something. */
  pricedPart?(wish: Wish): unknown
  place(wish: Wish, buyer: Buyer): Promise<ApiResult<Order>>
  /** What she has bought of the thing so far; left out where nobody can say. */
  findOrders?(): Promise<Order[] | undefined>
  /** What to say to whoever has it already, where nobody can have two. She may give it back, and buy it again. */
  alreadyOwnedText?: string
  /** Whether one of these can be what she wished for; by itself, each can. */
  canBeOrderFor?(order: Order, wish: Wish): boolean
}
