import { get, paged, post } from '../operation'
import type { AddressRecord } from '../records/address'
import type { CartSyncAction, CartSyncItem, CheckoutOption, RemoteCartItem } from '../records/cart'
import type {
  FinalCustomer,
  HistoryOrderRecord,
  OfferedWindow,
  OrderOption,
  OrderRecord,
  PlacedOrderAnswer,
  TotalsRecord,
} from '../records/order'
import type { ProductRecord } from '../records/product'
import type { OfferType } from '../records/search'
import { favoriteChanges } from './for-elements'
import { corporateOrders, payments, wineClubs } from './without-cart'

/** Backend calls for the stored cart, for its order, for what is bought without a cart, and for favourites. */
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
  getOrderHistory: paged<(merchantId: string) => HistoryOrderRecord[]>(
    'users/customer/merchant/{merchant_id}/order_history.json',
    [],
    { new_style: true },
  ),

  payments,
  wineClubs,
  corporateOrders,

  favorites: {
    getFavorites: get<(merchantId: string) => { products?: ProductRecord[] }>(
      'users/customer/merchant/{merchant_id}/favorite_products.json',
    ),
    ...favoriteChanges,
  },
}
