import { defineGet, definePagedGet, definePost } from '../operation'
import type { AddressRecord } from '../records/address'
import type { CartAtStore, CartSyncAction, CartSyncItem, RemoteCartItem } from '../records/cart'
import type {
  FinalCustomer,
  HistoryOrderRecord,
  OfferedTime,
  OrderExtra,
  OrderRecord,
  PlacedOrderAnswer,
  TotalsRecord,
} from '../records/order'
import type { ProductRecord } from '../records/product'
import type { OfferType } from '../records/search'
import { favoriteOperations } from './for-elements'
import { corporateOrders, payments, wineClubs } from './without-cart'

/** Calls for carts, orders and all purchases without a cart, and for the shopper's favourite products. */
export const orderOperations = {
  cartSync: {
    update: definePost<
      (merchantId: string, actions: CartSyncAction[], cart: CartSyncItem[]) => unknown
    >('cart/customer/{merchant_id}.json', ['actions', 'cart_content']),
    get: defineGet<(merchantId: string) => { cart?: { items?: RemoteCartItem[] } }>(
      'cart/customer/{merchant_id}.json',
    ),
  },
  checkout: {
    /** Finds out which lines of the cart other stores could sell, and at what price. */
    options: defineGet<
      (
        cart: CartSyncItem[],
        currentMerchantId: string,
        otherMerchantIds: readonly string[],
        offerType: OfferType,
        address: string,
      ) => { current_cart?: CartAtStore; carts?: CartAtStore[] }
    >('checkout/checkout_options.json', [
      'cart_content',
      'current_merchant_id',
      'other_merchant_ids',
      'offer_type',
      'address',
    ]),
  },

  /** Loads the extras that the shopper can add to the whole order, like a signature at the door. */
  getOrderOptions: defineGet<
    (
      merchantId: string,
      offerType: OfferType,
      order: OrderRecord,
    ) => { order_options?: OrderExtra[] }
  >('transactions/order_options.json', ['merchant_id', 'offer_type', 'order']),
  getDeliveryTimes: defineGet<
    (merchantId: string, customer: { address?: AddressRecord }, order: OrderRecord) => OfferedTime[]
  >('transactions/delivery_times.json', ['merchant_id', 'customer', 'order']),
  getPickupDays: defineGet<(merchantId: string, order: OrderRecord) => OfferedTime[]>(
    'transactions/pickup_days.json',
    ['merchant_id', 'order'],
    { use_pickup_windows: true },
  ),
  getTotal: defineGet<
    (customer: { address?: AddressRecord }, order: OrderRecord, originUrl?: string) => TotalsRecord
  >('transactions/get_total.json', ['customer', 'order', 'origin_url']),
  placeOrder: definePost<
    (
      customerId: string,
      customer: FinalCustomer,
      order: OrderRecord,
      originUrl?: string,
    ) => PlacedOrderAnswer
  >('transactions.json', ['customer_id', 'customer', 'order', 'origin_url']),
  getOrderHistory: definePagedGet<(merchantId: string) => HistoryOrderRecord[]>(
    'users/customer/merchant/{merchant_id}/order_history.json',
    [],
    { new_style: true },
  ),

  payments,
  wineClubs,
  corporateOrders,

  favorites: {
    getFavorites: defineGet<(merchantId: string) => { products?: ProductRecord[] }>(
      'users/customer/merchant/{merchant_id}/favorite_products.json',
    ),
    ...favoriteOperations,
  },
}
