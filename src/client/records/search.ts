import type { ActionStep } from './container'
import type { ProductEntry, ProductRecord } from './product'

export type OfferType = 'pick_up' | 'delivery' | 'shipping'

/**
 * The filters of a product search. Any other filter of the backend can be added, above all the values of a
 * property, like a list of brands as `additional_properties[brand][]`.
 */
export interface SearchParams {
  text?: string
  ids?: string[]
  /** The option to be selected in the answer. */
  option_id?: string
  /** Set together with `ids` when a single product is opened. */
  all_merchant_products?: boolean
  /** Main categories, like "wine". */
  views?: string[]
  /** Categories within the main ones, like "red". */
  basic_category?: string[]
  tags?: string[]
  /** Only products with this mark: a badge's `group_id`. */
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
  keywords?: { name: string; params: SearchParams }[]
}

/** `input` is the completed search term, by which the answer to an older term is recognised. */
export interface Suggestion {
  input: string
  suggestion: string
}
