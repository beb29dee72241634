import { defineDelete, defineGet, definePagedGet, definePost } from '../operation'
import type { ContainerRecord, HeaderCategoryRecord } from '../records/container'
import type { EventRecord } from '../records/event'
import type { MerchantMessageRecord, MerchantRecord, SupplyingMerchant } from '../records/merchant'
import type { ProductRecord, QuantityDiscounts } from '../records/product'
import type { OfferType, ProductSearchAnswer, SearchParams } from '../records/search'
import { offerOperations, reviewOperations } from './for-elements'
import { giftCardsAndEvents } from './without-cart'

/** Calls for a store's products, and for the pages on which the store arranges them. */
const catalogue = {
  search: definePagedGet<(merchantId: string, params?: SearchParams) => ProductSearchAnswer>(
    'products/search.json',
    ['merchant_id', '...'],
    { new_style: true },
  ),
  /** Searches the products of several stores. */
  merchantsSearch: definePagedGet<
    (merchantIds: string[], params?: SearchParams) => { products?: { product: ProductRecord }[] }
  >('products/search.json', ['merchant_ids', '...']),
  /** Loads the categories for the menu at the top of the store's catalogue. */
  getHeaderContainer: defineGet<(merchantId: string) => HeaderCategoryRecord[]>(
    'merchants/{merchant_id}/web_header_categories.json',
  ),
  /**
   * Loads a page that the store has arranged, with products, pictures and texts. Without `containerId`, this
   * is the store's home page. Call `getWebContainer` or `getAppContainer` instead, which add the `type`.
   */
  __getContainer: defineGet<
    (
      type: 'web' | 'app',
      merchantId: string,
      containerId?: string,
      searchParams?: SearchParams,
    ) => ContainerRecord
  >(
    'merchants/{merchant_id}/{type}_categories.json',
    ['type', 'merchant_id', 'container_id?', 'search_params?'],
    { with_open_category_id: true },
  ),
  discountInfo: defineGet<(merchantId: string, productId: string) => QuantityDiscounts>(
    'merchants/{merchant_id}/product/{product_id}/discount_info.json',
  ),
}

/** Calls for stores, and for what they offer besides products, like events and gift cards. */
const stores = {
  ...giftCardsAndEvents,
  getDetails: defineGet<(merchantId: string) => { merchant: MerchantRecord }>(
    'merchants/{merchant_id}.json',
    [],
    { without_root_container: true },
  ),
  /** Loads the records of several stores. */
  getMultipleDetails: defineGet<
    (
      merchantIds: string[],
      offerType?: OfferType,
      coordinates?: { lat: number; lng: number },
    ) => MerchantRecord[]
  >('merchants/list.json', ['ids', 'offer_type', 'coordinates']),
  redeemGiftCard: definePost<(merchantId: string, code: string) => string>(
    'gifts/gift_cards/redeem.json',
    ['merchant_id', 'gift_code'],
  ),
  /** Finds stores that sell a product. A merchant's page describes the product, for example by its name. */
  offeringProduct: defineGet<(product: object) => MerchantRecord[]>('merchants.json', ['...']),
  /** Finds stores by filters for their products, their names or their locations. */
  supplyingProducts: defineGet<(query: object) => SupplyingMerchant[]>(
    'supply_chain/merchants.json',
    ['...'],
  ),
  /** Tells the backend that the shopper has seen the store's message, so that it isn't shown again. */
  appNotificationViewed: defineDelete<(merchantId: string) => unknown>(
    'merchants/{merchant_id}/app_notification.json',
  ),
  getMessages: definePagedGet<(merchantId: string) => { messages?: MerchantMessageRecord[] }>(
    'users/customer/merchant/{merchant_id}/messages.json',
  ),
  getEvents: definePagedGet<(merchantId: string, params?: object) => { events?: EventRecord[] }>(
    'merchants/{merchant_id}/events.json',
    ['...'],
  ),
  /** Tells the store whether the shopper will come to an event. */
  attendToEvent: definePost<
    (merchantId: string, eventId: string, attending: boolean) => { event: EventRecord }
  >('merchants/{merchant_id}/events/{event_id}/customer_attendance.json', ['attendance_status']),
}

export const merchantOperations = {
  ...catalogue,
  ...reviewOperations,
  ...offerOperations,
  ...stores,
}
