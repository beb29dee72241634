import { get, paged, post, remove } from '../operation'
import type { ContainerRecord, HeaderCategoryRecord } from '../records/container'
import type { EventRecord } from '../records/event'
import type { MerchantMessageRecord, MerchantRecord, SupplyingMerchant } from '../records/merchant'
import type { ProductRecord, QuantityDiscounts } from '../records/product'
import type { OfferType, ProductSearchAnswer, SearchParams } from '../records/search'
import { offering, reviews } from './for-elements'
import { itemsWithoutCart } from './without-cart'

/** The products of a store, and the pages on which it arranges them. */
const catalogue = {
  search: paged<(merchantId: string, params?: SearchParams) => ProductSearchAnswer>(
    'products/search.json',
    ['merchant_id', '...'],
    { new_style: true },
  ),
  merchantsSearch: paged<
    (merchantIds: string[], params?: SearchParams) => { products?: { product: ProductRecord }[] }
  >('products/search.json', ['merchant_ids', '...']),
  getHeaderContainer: get<(merchantId: string) => HeaderCategoryRecord[]>(
    'merchants/{merchant_id}/web_header_categories.json',
  ),
  __getContainer: get<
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
  discountInfo: get<(merchantId: string, productId: string) => QuantityDiscounts>(
    'merchants/{merchant_id}/product/{product_id}/discount_info.json',
  ),
}

/** Stores, and what they offer besides products: events, gift cards and messages. */
const stores = {
  ...itemsWithoutCart,
  getDetails: get<(merchantId: string) => { merchant: MerchantRecord }>(
    'merchants/{merchant_id}.json',
    [],
    { without_root_container: true },
  ),
  getMultipleDetails: get<
    (
      merchantIds: string[],
      offerType?: OfferType,
      coordinates?: { lat: number; lng: number },
    ) => MerchantRecord[]
  >('merchants/list.json', ['ids', 'offer_type', 'coordinates']),
  redeemGiftCard: post<(merchantId: string, code: string) => string>(
    'gifts/gift_cards/redeem.json',
    ['merchant_id', 'gift_code'],
  ),
  offeringProduct: get<(product: object) => MerchantRecord[]>('merchants.json', ['...']),
  supplyingProducts: get<(query: object) => SupplyingMerchant[]>('supply_chain/merchants.json', [
    '...',
  ]),
  appNotificationViewed: remove<(merchantId: string) => unknown>(
    'merchants/{merchant_id}/app_notification.json',
  ),
  getMessages: paged<(merchantId: string) => { messages?: MerchantMessageRecord[] }>(
    'users/customer/merchant/{merchant_id}/messages.json',
  ),
  getEvents: paged<(merchantId: string, params?: object) => { events?: EventRecord[] }>(
    'merchants/{merchant_id}/events.json',
    ['...'],
  ),
  attendToEvent: post<
    (merchantId: string, eventId: string, attending: boolean) => { event: EventRecord }
  >('merchants/{merchant_id}/events/{event_id}/customer_attendance.json', ['attendance_status']),
}

export const merchants = { ...catalogue, ...reviews, ...offering, ...stores }
