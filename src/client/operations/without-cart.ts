import { defineGet, definePost } from '../operation'
import type {
  ClubRecord,
  SubscriptionDetailsRecord,
  WineClubSubscriptionRequest,
} from '../records/club'
import type {
  CorporateOrderCart,
  CorporateOrderRecord,
  RecipientRecord,
} from '../records/corporate-order'
import type { EventRecord } from '../records/event'
import type { GiftCardRecord } from '../records/gift-card'
import type { OrderItemRecord, OrderPreviewRecord, SentOrderRecord } from '../records/item-order'

/*
 * Calls for tickets, gift cards and other things that shoppers buy without the cart. They have a file of their
 * own, so that merchants' pages don't load the code for all other calls.
 */

/** Calls for the prices and the orders of event tickets and gift cards. */
export const payments = {
  previewOrder: defineGet<(receiver: string, items: OrderItemRecord[]) => OrderPreviewRecord>(
    'payments/customers/orders/preview',
    ['payment_receiver', 'order_items'],
  ),
  placeOrder: definePost<
    (receiver: string, paymentMethodToken: string, items: OrderItemRecord[]) => SentOrderRecord
  >('payments/customers/orders', ['payment_receiver', 'payment_method_id', 'order_items']),
  /** Loads all orders that the shopper has placed for one item, like tickets for an event. */
  getSentOrders: defineGet<(itemReference: string) => SentOrderRecord[]>(
    'payments/customers/orders/sent.json',
    ['item_reference'],
  ),
}

export const wineClubs = {
  getWineClubs: defineGet<(merchantId: string) => ClubRecord[]>('wine_clubs/{merchant_id}.json'),
  getSubscriptionInfo: defineGet<
    (
      merchantId: string,
      clubId: string,
    ) => { club?: ClubRecord; subscription?: SubscriptionDetailsRecord }
  >('wine_clubs/{merchant_id}/{club_id}/subscription_details.json'),
  /** Makes the shopper a member of a wine club. The membership in the answer may have no id. */
  subscribe: definePost<
    (
      merchantId: string,
      clubId: string,
      request: WineClubSubscriptionRequest,
    ) => { id?: string } | undefined
  >('wine_clubs/{merchant_id}/{club_id}.json', ['...']),
}

export const corporateOrders = {
  get: defineGet<(merchantId: string, orderId: string) => CorporateOrderRecord>(
    'merchants/{merchant_id}/corporate_orders/{corporate_order_id}.json',
  ),
  getCurrentOrder: defineGet<(merchantId: string) => CorporateOrderRecord>(
    'merchants/{merchant_id}/corporate_orders/corporate_order.json',
  ),
  uploadRecipients: definePost<
    (merchantId: string, orderId: string, recipients: object[]) => CorporateOrderRecord
  >('merchants/{merchant_id}/corporate_orders/{corporate_order_id}/recipients.json', [
    'recipients',
  ]),
  placeOrder: definePost<
    (merchantId: string, orderId: string, cart: CorporateOrderCart) => CorporateOrderRecord
  >('merchants/{merchant_id}/corporate_orders/{corporate_order_id}/place_order.json', [
    'cart_content',
  ]),
  updateRecipient: definePost<
    (
      merchantId: string,
      orderId: string,
      recipientId: string,
      changes: Partial<RecipientRecord>,
    ) => CorporateOrderRecord
  >('merchants/{merchant_id}/corporate_orders/{corporate_order_id}/recipient/{recipient_id}.json', [
    '...',
  ]),
}

export const giftCardsAndEvents = {
  /** Loads the gift cards that a store sells. */
  getGiftCards: defineGet<(merchantId: string) => { gift_cards?: GiftCardRecord[] }>(
    'gifts/gift_cards/list.json',
    ['merchant_id'],
  ),
  getEvent: defineGet<(merchantId: string, eventId: string) => { event: EventRecord }>(
    'merchants/{merchant_id}/events/{event_id}.json',
  ),
}
