import { sameId } from '../tools/same-id'
import { succeeded } from './api-result'
import type { CallsOf } from './bind-operations'
import type { payments } from './operations/without-cart'
import type { OrderItemRecord, SentOrderRecord } from './records/item-order'

export type ItemPayments = ReturnType<typeof itemPayments>

/** Tickets and gift cards of a store, by whatever way the calls go. */
export function itemPayments(wire: CallsOf<typeof payments>) {
  return {
    previewOrder: (merchantId: string, items: OrderItemRecord[]) =>
      wire.previewOrder(receiverOf(merchantId), items),
    placeOrder: (merchantId: string, paymentMethodToken: string, items: OrderItemRecord[]) =>
      wire.placeOrder(receiverOf(merchantId), paymentMethodToken, items),
    /** The shopper's orders of an item at this store; nothing when the backend refuses. */
    getSentOrders: (
      merchantId: string,
      itemReference: string,
    ): Promise<SentOrderRecord[] | undefined> =>
      wire
        .getSentOrders(itemReference)
        .then(answer =>
          succeeded(answer)
            ? (answer.data ?? []).filter(order => sameId(order.receiver?.node_id, merchantId))
            : undefined,
        ),
  }
}

/** Stores are paid, and written to, under their id with this ending. */
export function receiverOf(merchantId: string): string {
  return `${merchantId}_merchant`
}
