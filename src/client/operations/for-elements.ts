import { defineDelete, defineGet, definePost } from '../operation'
import type { AccountAnswer } from '../records/customer'
import type { MerchantOffer } from '../records/merchant'
import type { OfferRecord } from '../records/product'
import type { CustomerReviews, ExternalReviews } from '../records/review'
import type { SearchParams, SearchPreview } from '../records/search'
import type { NetworkLocation } from './general'

/*
 * Backend calls for our custom elements on merchants' pages. They have a file of their own, so that merchants'
 * pages don't load the descriptions of all other calls.
 */

/** Loads the signed-in shopper's account. The backend refuses if nobody is signed in. */
export const currentUser = defineGet<() => AccountAnswer>('users/customer/current.json')

/**
 * Loads the signed-in shopper's account with a `Token`. The page needs this token to show the payment
 * processor's fields for a new card.
 */
export const userDetails = defineGet<() => AccountAnswer & { Token?: string }>(
  'users/customer/full_info.json',
)

/** Finds the shopper's location by their internet connection. */
export const locationData = defineGet<() => NetworkLocation>('users/location_data.json')

/** Finds the first products and suggested searches, to show them while the shopper types. */
export const searchPreview = defineGet<(params: SearchParams) => SearchPreview>(
  'products/search_preview.json',
  ['...'],
)

export const offerOperations = {
  /** Loads how a store can deliver a product to an address, and what that costs, as texts for the shopper. */
  offers: defineGet<
    (address: unknown, productId: string, optionId: string, merchantId: string) => OfferRecord[]
  >('merchants/{merchant_id}/product/{product_id}/offers.json', [
    'address',
    'product_id',
    'option_id',
    'merchant_id',
  ]),
  /** Asks the backend which of a site's stores suit the shopper. The first store in the answer suits best. */
  preferredMerchants: defineGet<
    (
      merchantIds: readonly string[],
      address?: unknown,
      productId?: string,
      optionParams?: object,
      currentMerchantId?: string,
    ) => { merchants?: MerchantOffer[] }
  >('merchants/preferred_merchants.json', [
    'merchant_ids',
    'address',
    'product_id',
    'option_params',
    'current_merchant_id',
  ]),
}

export const reviewOperations = {
  externalReviews: defineGet<(merchantId: string, productId: string) => ExternalReviews>(
    'merchants/{merchant_id}/product/{product_id}/external_reviews.json',
  ),
  customerReviews: defineGet<(merchantId: string, productId: string) => CustomerReviews>(
    'merchants/{merchant_id}/product/{product_id}/customer_reviews.json',
  ),
  /** Sends the shopper's own review of a product. */
  customerReview: definePost<(merchantId: string, productId: string, review: object) => unknown>(
    'merchants/{merchant_id}/product/{product_id}/customer_review.json',
    ['...'],
  ),
}

export const favoriteOperations = {
  addFavorite: definePost<(merchantId: string, productId: string) => unknown>(
    'users/customer/merchant/{merchant_id}/favorite_product/{product_id}.json',
  ),
  removeFavorite: defineDelete<(merchantId: string, productId: string) => unknown>(
    'users/customer/merchant/{merchant_id}/favorite_product/{product_id}.json',
  ),
}
