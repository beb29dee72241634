import type { ActionStep } from './container'
import type { ProductEntry, ProductRecord } from './product'

/** How an order reaches the shopper. */
export type OfferType = 'pick_up' | 'delivery' | 'shipping'

/**
 * The filters of a product search. Any other filter of the backend can be added, above all the values of a
 * property, like a list of brands as `additional_properties[brand][]`.
 */
export interface SearchParams {
  text?: string
  ids?: string[]
  /** The size, vintage or pack of the product that the answer marks as chosen. */
  option_id?: string
  /** Sent as true with `ids`, when a page loads a single product by its id. */
  all_merchant_products?: boolean
  /** Main categories, like "wine". */
  views?: string[]
  /** Categories within the main ones, like "red". */
  basic_category?: string[]
  tags?: string[]
  /**
   * Finds only products that have a certain mark, like "Organic". This is the `group_id` of its
   * `BadgeRecord`.
   */
  filtered_group_id?: string
  radius?: number
  /** For searches by position: each of a product's `merchants` is then a complete store. */
  full_merchant_data?: boolean
  offer_type?: OfferType | OfferType[]
  /** Whether to count the products in each range of prices, too. */
  include_price_range?: boolean
  /** How many products to leave out, because earlier pages had them. */
  skip?: number
  /** How many products a page has. */
  limit?: number
  /** Like "name ASC" or "price DESC". */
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
  products?: ProductEntry[]
  /** Only the banners of the first page are shown. */
  promo_banners?: PromoBannerRecord[]
  brand?: BrandRecord
}

export interface BarcodeAnswer {
  /** Similar products. */
  products?: ProductEntry[]
  /** The scanned product, if the store sells it but has none in stock. */
  product?: ProductRecord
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
  keywords?: { name: string; params: SearchParams }[]
}

/** Completes what the shopper types into the search box. */
export interface Suggestion {
  /** The text that the shopper had typed. If it differs from the current text, the answer is too late. */
  input: string
  /** The completed text. */
  suggestion: string
}
