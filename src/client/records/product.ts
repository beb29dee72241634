/** A product with what it costs at each store. Any field but the id may be absent. */
export interface ProductRecord {
  id: string
  name?: string
  /** Markup. */
  description?: string
  basic_category?: string[]
  /** "gifts" first marks a gift card; "wine" and "spirits" may be bought by the case. */
  views?: string[]
  /** Brand, country, varietal and the like; one text may hold several values between commas. */
  additional_properties?: Record<string, string>
  images?: { primary?: ProductImages }
  merchants?: ProductMerchantEntry[]
  /** A favourite of the signed-in shopper. */
  customer_favorite?: boolean
  product_rating?: number
  number_of_product_ratings?: number
  /** Only false hides the control. */
  show_add_to_cart?: boolean
  /** On products of past orders: what was bought. */
  options?: ProductOptionRecord[]

  /* Written by this system while it shows or sells the product; the backend sends none of these. */
  /** The chosen option. */
  option?: ProductOptionRecord
  quantity?: number
  price?: number
  merchant_id?: string
  /** Units the shopper bought before. */
  history_count?: number
}

export interface ProductImages {
  original?: string
  large?: string
  medium?: string
  small?: string
  thumbnail?: string
}

/** One store's offer of a product. */
export interface ProductMerchantEntry {
  merchant_id?: string
  merchant_name?: string
  product_options?: ProductOptionRecord[]
  /** With the place of the store, in searches for where a product can be had. */
  full_address?: string
  coordinates?: [lng: number, lat: number]
}

/** A size, vintage or pack of a product at one store: what a shopper really buys. */
export interface ProductOptionRecord {
  option_id: string
  /** Statistics of taken offers name it by this one. */
  id?: string
  merchant_id?: string
  /** 0 is not for sale. */
  price?: number
  original_price?: number
  /** Units in stock. */
  quantity?: number
  /** 0 on an option out of stock: ask the shopper to call the store. */
  max_purchase_quantity?: number
  option_params?: OptionParams
  /** A ready name, shown in place of one made from `option_params`. */
  option_str?: string
  default_option?: boolean
  product_modifiers?: ProductModifier[]
  /** Credit earned for each unit. */
  store_credit_price?: number
  /** Ordered by the store on demand when `till_available` is above 0. */
  preorder_details?: { till_available?: number; available_text?: string }
  /** The banner over the product's picture. */
  badge?: BadgeRecord & {
    style?: string | Record<string, string>
    /** How it looks on the product's own page. */
    badge_style?: string | Record<string, string>
    /** How it looks in a list of rows. */
    discount_style?: Record<string, string>
  }
  product_badges?: BadgeRecord[]
  product_badge_icons?: BadgeRecord[]
  staff_pick?: boolean
  staff_pick_description?: string

  /** The add-ons the shopper chose; written by this system. */
  selected_product_modifiers?: ProductModifier[]
}

/** A mark of what products have in common, like "Organic": a shopper can ask for the others. */
export interface BadgeRecord {
  label?: string
  value?: string
  group_id?: string
  group_name?: string
  group_label?: string
  /** Markup. */
  badge_html?: string
  mini_badge_html?: string
}

export interface OptionParams {
  size?: { pack?: number | string; quantity?: number; measure?: string; unit?: string }
  vintage?: number | string
  text?: string
}

/** An add-on. Those that share a `selector_id` are one choice, of which at most one is taken. */
export interface ProductModifier {
  id: string
  title?: string
  fee?: number
  is_default?: boolean
  selector_id?: string
  selector_title?: string
}

/** Some lists wrap each product, some do not; `productOf` reads both. */
export type ProductEntry = ProductRecord | { product: ProductRecord }

export function productOf(entry: ProductEntry): ProductRecord {
  return 'product' in entry && entry.product ? entry.product : (entry as ProductRecord)
}

/** Buying `quantity` units of an option saves `discount_amount` dollars. */
interface QuantityDiscount {
  quantity: number
  discount_amount: number
}

/** By product id, then by option id. */
export type QuantityDiscounts = Record<string, Record<string, QuantityDiscount[]>>

/** An offer for a shopper's address, as ready markup. */
export interface OfferRecord {
  type_html?: string
  description_html?: string
  price_html?: string
}
