import type { ApiResult } from '../../client/api-result'
import type { OrderPreviewRecord } from '../../client/records/item-order'

/** The shopper who buys. */
export interface Buyer {
  id: string
  /**
   * The token of the stored card that will pay. Undefined if the shopper still has to choose a card, and
   * empty if the item is ordered without a card.
   */
  card?: string
}

/**
 * The backend calls that sell one item without a cart: tickets for an event, a gift card, a club membership.
 * A `Selection` is all that the shopper has chosen for the item, like the number of tickets or the recipient
 * of a gift card.
 */
export interface PurchaseApi<Selection, Order extends { id: string }> {
  /**
   * Identifies the item and its store, like "store1 event_ticket event7". The browser stores the shopper's
   * last order of the item under a key that contains this text.
   */
  itemKey: string
  /**
   * `mustReload` is true right before an order: then the prices must come from a new answer of the backend,
   * not from a stored one.
   */
  loadPrices(selection: Selection, mustReload?: boolean): Promise<ApiResult<OrderPreviewRecord>>
  /** Shown when the prices have changed since the shopper saw them. If left out, a general text is shown. */
  priceChangedText?: string
  /**
   * Returns the part of a selection on which the price depends: the number of tickets, but not a recipient's
   * name. If left out, the prices are loaded after any change of the selection.
   */
  getPriceRelevantPart?(selection: Selection): unknown
  placeOrder(selection: Selection, buyer: Buyer): Promise<ApiResult<Order>>
  /**
   * Loads the orders of this item that the shopper has placed. Left out for gift cards, because the backend
   * doesn't list their orders.
   */
  findPlacedOrders?(): Promise<Order[] | undefined>
  /** Only for an item that a shopper can't have twice, like a membership: shown to a shopper who has it. */
  alreadyOwnedText?: string
  /**
   * Whether a placed order has what the shopper has selected now, like the same number of tickets. If left out,
   * the selection isn't compared.
   */
  matchesSelection?(order: Order, selection: Selection): boolean
}
