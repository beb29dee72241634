import type { ApiResult } from '../../client/api-result'
import type { OrderPreviewRecord } from '../../client/records/item-order'

/** The shopper who buys. Without `card` nothing can be ordered yet. */
export interface Buyer {
  id: string
  /** The token of a stored card; empty for an item that is ordered without a card. */
  card?: string
}

/**
 * Sells one item without a cart: tickets for an event, a gift card, a club membership. A `Wish` is what the
 * shopper wants of it, like a number of tickets or a recipient.
 */
export interface Seller<Wish, Order extends { id: string }> {
  /** Identifies the item and its store in all tabs of the browser. */
  itemKey: string
  /** The prices. With `anew`, before an order, they must not be computed from earlier answers. */
  preview(wish: Wish, anew?: boolean): Promise<ApiResult<OrderPreviewRecord>>
  /** Shown when the prices have changed since the shopper saw them; there is a usual text for it. */
  priceChangedText?: string
  /** The part of a wish on which its price depends; if left out, any change may change the price. */
  pricedPart?(wish: Wish): unknown
  place(wish: Wish, buyer: Buyer): Promise<ApiResult<Order>>
  /** The shopper's orders of this item so far; left out if the store has no list of them. */
  findOrders?(): Promise<Order[] | undefined>
  /** Only for an item that a shopper can't have twice at a time: shown if the shopper has it already. */
  alreadyOwnedText?: string
  /** Whether a listed order may be the order of this wish; if left out, any order may be. */
  canBeOrderFor?(order: Order, wish: Wish): boolean
}
