import { sameId } from '../tools/same-id'
import { succeeded } from './api-result'
import type { BackendCalls } from './create-calls-from-table'
import type { payments } from './operations/without-cart'
import type { OrderItemRecord, SentOrderRecord } from './records/item-order'

export type TicketAndGiftCardCalls = ReturnType<typeof createTicketAndGiftCardCalls>

/**
 * Creates the functions that sell a store's tickets and gift cards. `calls` sends their requests, because our
 * custom elements on merchants' pages don't have the whole backend client, `orvix()`.
 */
export function createTicketAndGiftCardCalls(calls: BackendCalls<typeof payments>) {
  return {
    previewOrder: (merchantId: string, items: OrderItemRecord[]) =>
      calls.previewOrder(toStoreAccountId(merchantId), items),
    placeOrder: (merchantId: string, paymentMethodToken: string, items: OrderItemRecord[]) =>
      calls.placeOrder(toStoreAccountId(merchantId), paymentMethodToken, items),
    /**
     * Loads the orders that the shopper has placed at this store for an item, like tickets for one event.
     * Resolves to undefined if the backend refuses.
     */
    getSentOrders: (
      merchantId: string,
      itemReference: string,
    ): Promise<SentOrderRecord[] | undefined> =>
      calls
        .getSentOrders(itemReference)
        .then(answer =>
          succeeded(answer)
            ? (answer.data ?? []).filter(order => sameId(order.receiver?.node_id, merchantId))
            : undefined,
        ),
  }
}

/** Returns the id by which the backend knows a store as the receiver of payments and chat messages. */
export function toStoreAccountId(merchantId: string): string {
  return `${merchantId}_merchant`
}
