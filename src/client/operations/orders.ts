import { get, paged, post } from '../operation'
import type { AddressRecord } from '../records/address'
import type { CartSyncAction, CartSyncItem, CheckoutOption, RemoteCartItem } from '../records/cart'
import type { ClubRecord, SubscriptionDetailsRecord } from '../records/club'
import type {
  CorporateOrderCart,
  CorporateOrderRecord,
  RecipientRecord,
} from '../records/corporate-order'
import type { OrderItemRecord, OrderPreviewRecord, SentOrderRecord } from '../records/item-order'
import type {
  FinalCustomer,
  OfferedWindow,
  OrderOption,
  OrderRecord,
  PastOrder,
  PlacedOrderAnswer,
  TotalsRecord,
} from '../records/order'
import type { ProductRecord } from '../records/product'
import type { OfferType } from '../records/search'
import { hearts } from './light'

/** From the cart to the order, and everything else that a shopper buys or keeps. */
export const orders = {
  cartSync: {
    update: post<(merchantId: string, actions: CartSyncAction[], cart: CartSyncItem[]) => unknown>(
      'cart/customer/{merchant_id}.json',
      ['actions', 'cart_content'],
    ),
    get: get<(merchantId: string) => { cart?: { items?: RemoteCartItem[] } }>(
      'cart/customer/{merchant_id}.json',
    ),
  },
  checkout: {
    options: get<
      (
        cart: CartSyncItem[],
        currentMerchantId: string,
        otherMerchantIds: string[],
        offerType: OfferType,
        address: string,
      ) => { current_cart?: CheckoutOption; carts?: CheckoutOption[] }
    >('checkout/checkout_options.json', [
      'cart_content',
      'current_merchant_id',
      'other_merchant_ids',
      'offer_type',
      'address',
    ]),
  },

  getOrderOptions: get<
    (
      merchantId: string,
      offerType: OfferType,
      order: OrderRecord,
    ) => { order_options?: OrderOption[] }
  >('transactions/order_options.json', ['merchant_id', 'offer_type', 'order']),
  getDeliveryTimes: get<
    (
      merchantId: string,
      customer: { address?: AddressRecord },
      order: OrderRecord,
    ) => OfferedWindow[]
  >('transactions/delivery_times.json', ['merchant_id', 'customer', 'order']),
  getPickupDays: get<(merchantId: string, order: OrderRecord) => OfferedWindow[]>(
    'transactions/pickup_days.json',
    ['merchant_id', 'order'],
    { use_pickup_windows: true },
  ),
  getTotal: get<
    (customer: { address?: AddressRecord }, order: OrderRecord, originUrl?: string) => TotalsRecord
  >('transactions/get_total.json', ['customer', 'order', 'origin_url']),
  placeOrder: post<
    (
      customerId: string,
      customer: FinalCustomer,
      order: OrderRecord,
      originUrl?: string,
    ) => PlacedOrderAnswer
  >('transactions.json', ['customer_id', 'customer', 'order', 'origin_url']),
  getOrderHistory: paged<(merchantId: string) => PastOrder[]>(
    'users/customer/merchant/{merchant_id}/order_history.json',
    [],
    { new_style: true },
  ),

  /** Orders without a cart: event tickets and gift cards. */
  payments: {
    previewOrder: get<(receiver: string, items: OrderItemRecord[]) => OrderPreviewRecord>(
      'payments/customers/orders/preview',
      ['payment_receiver', 'order_items'],
    ),
    placeOrder: post<
      (receiver: string, paymentMethodToken: string, items: OrderItemRecord[]) => SentOrderRecord
    >('payments/customers/orders', ['payment_receiver', 'payment_method_id', 'order_items']),
    getSentOrders: get<(itemReference: string) => SentOrderRecord[]>(
      'payments/customers/orders/sent.json',
      ['item_reference'],
    ),
  },

  wineClubs: {
    getWineClubs: get<(merchantId: string) => ClubRecord[]>('wine_clubs/{merchant_id}.json'),
    getSubscriptionInfo: get<
      (
        merchantId: string,
        clubId: string,
      ) => { club?: ClubRecord; subscription?: SubscriptionDetailsRecord }
    >('wine_clubs/{merchant_id}/{club_id}/subscription_details.json'),
    subscribe: post<
      (
        merchantId: string,
        clubId: string,
        customer: { address_id?: string; payment_token: string },
        order: { offer_type: OfferType },
      ) => unknown
    >('wine_clubs/{merchant_id}/{club_id}.json', ['customer', 'order']),
  },

  favorites: {
    getFavorites: get<(merchantId: string) => { products?: ProductRecord[] }>(
      'users/customer/merchant/{merchant_id}/favorite_products.json',
    ),
    ...hearts,
  },

  corporateOrders: {
    get: get<(merchantId: string, orderId: string) => CorporateOrderRecord>(
      'merchants/{merchant_id}/corporate_orders/{corporate_order_id}.json',
    ),
    getCurrentOrder: get<(merchantId: string) => CorporateOrderRecord>(
      'merchants/{merchant_id}/corporate_orders/corporate_order.json',
    ),
    uploadRecipients: post<
      (merchantId: string, orderId: string, recipients: object[]) => CorporateOrderRecord
    >('merchants/{merchant_id}/corporate_orders/{corporate_order_id}/recipients.json', [
      'recipients',
    ]),
    placeOrder: post<
      (merchantId: string, orderId: string, cart: CorporateOrderCart) => CorporateOrderRecord
    >('merchants/{merchant_id}/corporate_orders/{corporate_order_id}/place_order.json', [
      'cart_content',
    ]),
    updateRecipient: post<
      (
        merchantId: string,
        orderId: string,
        recipientId: string,
        changes: Partial<RecipientRecord>,
      ) => CorporateOrderRecord
    >(
      'merchants/{merchant_id}/corporate_orders/{corporate_order_id}/recipient/{recipient_id}.json',
      ['...'],
    ),
  },
}
