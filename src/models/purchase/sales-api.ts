import type { ApiResult } from '../../client/api-result'
import type { OrderPreviewRecord } from '../../client/records/item-order'

/** The shopper who buys. Without `card` nothing can be ordered yet. */
export interface Buyer {
  id: string
  /** The token of a stored card; empty for an item that is ordered without a card. */
  card?: string
}

/**
 * Sells one item without a cart: tickets for an event, a gift card, a club membership. A `Selection` is all
 * that the shopper has chosen for it, like the number of tickets or the recipient of a gift card.
 */
export interface SalesApi<Selection, Order extends { id: string }> {
  /** Identifies the item and its store in all tabs of the browser, like "store1 event_ticket event7". */
  storageKey: string
  /** The prices. With `anew`, before an order, they must not be computed from earlier answers. */
  loadPrices(selection: Selection, anew?: boolean): Promise<ApiResult<OrderPreviewRecord>>
  /**
   * Shown when the prices have changed since the shopper saw them. If this is left out, a usual text is
   * shown.
   */
  priceChangedText?: string
  /**
   * The part of a selection on which the price depends: the number of tickets, but not a recipient's name. If
   * left out, any change may change the price.
   */
  getPriceFactors?(selection: Selection): unknown
  placeOrder(selection: Selection, buyer: Buyer): Promise<ApiResult<Order>>
  /** The shopper's orders of this item so far; left out if the store has no list of them. */
  findPlacedOrders?(): Promise<Order[] | undefined>
  /** Only for an item that a shopper can't have twice at a time: shown if the shopper has it already. */
  alreadyOwnedText?: string
  /** Whether a listed order may be the order of this selection; if left out, any order may be. */
  matchesSelection?(order: Order, selection: Selection): boolean
}
