import type { ActionStep } from './container'
import type { ProductEntry, ProductRecord } from './product'

export type OfferType = 'pick_up' | 'delivery' | 'shipping'

/**
 * What a product search looks for. Beside these fields it takes any filter that the backend knows,
 * above all a list of texts under `additional_properties[brand][]` and its like, one for each
 * property.
 */
export interface SearchParams {
  text?: string
  ids?: string[]
  /** The option to select in the answer. */
  option_id?: string
  /** Goes with `ids` when one product is opened. */
  all_merchant_products?: boolean
  views?: string[]
  basic_category?: string[]
  tags?: string[]
  /** The products that wear one badge. */
  filtered_group_id?: string
  radius?: number
  /** Searches by position: each of a product's `merchants` is a whole store. */
  full_merchant_data?: boolean
  offer_type?: OfferType | OfferType[]
  include_price_range?: boolean
  skip?: number
  limit?: number
  /** A field name, a blank, then ASC or DESC. */
  order?: string
  [filter: string]: unknown
}

/** For each property, the values found. */
export interface Facets {
  additional_properties?: Record<string, string[]>
}

/** For each property, how many products have each of its values. */
export interface FacetCounts {
  additional_properties?: Record<string, Record<string, number>>
}

export interface ProductSearchAnswer extends Facets {
  /** None: the last page is behind us. */
  products?: ProductEntry[]
  /** Only those of the first page are shown. */
  promo_banners?: PromoBannerRecord[]
  brand?: BrandRecord
}

export interface BarcodeAnswer {
  /** Similar products. */
  products?: ProductEntry[]
  /** The scanned product, when the store has it but not in stock. */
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

/** `input` is the term that the suggestion completes: older answers are known by it. */
export interface Suggestion {
  input: string
  suggestion: string
}
