import { sameId } from '../tools/same-id'
import { succeeded } from './api-result'
import type { BackendCalls } from './bind-operations'
import type { payments } from './operations/without-cart'
import type { OrderItemRecord, SentOrderRecord } from './records/item-order'

export type ItemPayments = ReturnType<typeof createItemPayments>

/**
 * Orders tickets and gift cards at a store. `calls` sends the requests, in some windows through another
 * window.
 */
export function createItemPayments(calls: BackendCalls<typeof payments>) {
  return {
    previewOrder: (merchantId: string, items: OrderItemRecord[]) =>
      calls.previewOrder(toReceiverId(merchantId), items),
    placeOrder: (merchantId: string, paymentMethodToken: string, items: OrderItemRecord[]) =>
      calls.placeOrder(toReceiverId(merchantId), paymentMethodToken, items),
    /** The shopper's orders of an item at this store; undefined when the backend refuses. */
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

/** A store's id as the receiver of payments and chat messages. */
export function toReceiverId(merchantId: string): string {
  return `${merchantId}_merchant`
}
