import type { ActionStep } from './container'
import type { ProductOrWrapper, ProductRecord } from './product'

/** How an order reaches the shopper. */
export type OfferType = 'pick_up' | 'delivery' | 'shipping'

/**
 * The filters of a product search. A property without a field here has a key like
 * `'additional_properties[brand][]'`, with a list of brands as its value.
 */
export interface SearchParams {
  text?: string
  ids?: string[]
  /** The size, vintage or pack that the backend should mark as chosen in its answer. */
  option_id?: string
  /** The backend expects true here when a single product is loaded by its id. */
  all_merchant_products?: boolean
  /** Main categories, like "wine". */
  views?: string[]
  /** Finer categories, like "red" within "wine". */
  basic_category?: string[]
  tags?: string[]
  /** Finds only products with a certain badge, like "Organic". The value is the badge's `group_id`. */
  filtered_group_id?: string
  radius?: number
  /** Whether the answer to a search near a place contains the complete records of the stores. */
  full_merchant_data?: boolean
  /** Finds only products that shoppers can get in one of these ways, like "delivery". */
  offer_type?: OfferType | OfferType[]
  /** Whether the answer also counts the products in each range of prices. */
  include_price_range?: boolean
  /** How many products to leave out, because earlier pages had them. */
  skip?: number
  /** How many products a page has. */
  limit?: number
  /** How the products are sorted: "name ASC" or "price DESC", for example. */
  order?: string
  [filter: string]: unknown
}

/** The values that the found products have, by property: `{ brand: ["…"] }`. */
export interface Facets {
  additional_properties?: Record<string, string[]>
}

/** The number of products with each value, by property: `{ brand: { "…": 12 } }`. */
export interface FacetCounts {
  additional_properties?: Record<string, Record<string, number>>
}

export interface ProductSearchAnswer extends Facets {
  /** Empty after the last page. */
  products?: ProductOrWrapper[]
  /** Only the banners of the first page are shown. */
  promo_banners?: PromoBannerRecord[]
  brand?: BrandRecord
}

export interface BarcodeAnswer {
  /** Products that are similar to the scanned one. */
  products?: ProductOrWrapper[]
  /** The scanned product, if the store sells it but has none in stock. */
  product?: ProductRecord
  /** The scanned product, if the store has it in stock. */
  in_stock_product?: ProductRecord
}

export interface PromoBannerRecord {
  image_url?: string
  actions?: ActionStep[]
  [field: string]: unknown
}

export interface BrandRecord {
  name?: string
  description?: string
  logo_image_url?: string
  number_of_products_for_merchant?: number
}

export interface SearchPreview {
  products?: ProductRecord[]
  /** Suggested searches: `name` is shown, and a tap starts the search with `params`. */
  keywords?: { name: string; params?: SearchParams }[]
}

/** Completes what the shopper types into the search box. */
export interface Suggestion {
  /** The text that the shopper had typed. If it differs from the current text, the answer is too late. */
  input: string
  /** The completed text. */
  suggestion: string
}
