import { defineGet, definePagedGet } from '../operation'
import type { ContainerRecord } from '../records/container'
import type { ProductOrWrapper } from '../records/product'
import type {
  BarcodeAnswer,
  FacetCounts,
  Facets,
  OfferType,
  ProductSearchAnswer,
  SearchParams,
  Suggestion,
} from '../records/search'
import { searchPreview } from './for-elements'

type OfferTypeFilter = OfferType | OfferType[]

export const productOperations = {
  list: definePagedGet<(params: SearchParams) => ProductOrWrapper[]>('products/list.json', ['...']),
  search: definePagedGet<(lat: number, lng: number, params?: SearchParams) => ProductSearchAnswer>(
    'products/search.json',
    ['lat', 'lng', '...'],
    { new_style: true },
  ),
  searchPreview,
  // The backend expects a capital I in this call's `merchant_Id`, unlike in all other calls.
  searchAutocomplete: defineGet<(term: string, merchantId?: string) => Suggestion>(
    'products/search_autocomplete.json',
    ['term', 'merchant_Id?'],
  ),
  /** Loads the values by which found products can be filtered, like their brands and countries. */
  getAdditionalProperties: defineGet<(merchantId: string, params?: SearchParams) => Facets>(
    'products/additional_properties.json',
    ['merchant_id', '...'],
  ),
  /** Counts the found products for each value of a filter, like 12 products of one brand. */
  getAdditionalPropertiesStats: defineGet<
    (merchantId: string, params?: SearchParams) => FacetCounts
  >('products/additional_properties_stats.json', ['merchant_id', '...']),
  related: definePagedGet<
    (productId: string, merchantId: string, offerType?: OfferTypeFilter) => ProductSearchAnswer
  >('products/{product_id}/related.json', ['merchant', 'offer_type'], { new_style: true }),
  /** Loads what a store shows on a product's page below the product, like related products. */
  getProductContainer: defineGet<
    (productId: string, merchantId: string, params?: ProductPageParams) => ContainerRecord
  >('merchants/{merchant_id}/product_categories/{product_id}', [
    'product_id',
    'merchant_id',
    '...',
  ]),
  /** Our pages don't use this call, but merchants' own code can. */
  nameSuggestion: defineGet<(text: string) => unknown>('products/name_suggestion.json', ['text']),
  by_barcode: definePagedGet<
    (barcode: string, merchantId: string, offerType?: OfferTypeFilter) => BarcodeAnswer
  >('products/by_barcode.json', ['barcode', 'merchant', 'offer_type'], { new_style: true }),
}

interface ProductPageParams {
  show_related_products?: boolean
  /** Whether to load the products and banners that the store itself has arranged for product pages. */
  render_merchant_defined_section?: boolean
}
