/** A product, with its prices at each store. Any field but the id may be missing. */
export interface ProductRecord {
  id: string
  name?: string
  /** HTML. */
  description?: string
  /** The finer categories, like "red" within "wine". */
  basic_category?: string[]
  /** The main categories, like "wine". If "gifts" comes first, the product is a gift card. */
  views?: string[]
  /** Brand, country, varietal and others. A text may have several values, separated by commas. */
  additional_properties?: Record<string, string>
  images?: { primary?: ProductImages }
  /** The stores that sell the product, each with its options and prices. */
  merchants?: ProductMerchantEntry[]
  /** Whether the product is a favourite of the signed-in shopper. */
  customer_favorite?: boolean
  /** The average of shoppers' ratings, from 1 to 5. */
  product_rating?: number
  number_of_product_ratings?: number
  /** If this is `false`, the product has no "Add to Cart" button. */
  show_add_to_cart?: boolean
  /** Only on products of past orders: the options that were bought. */
  options?: ProductOptionRecord[]

  /* The following fields are set by our pages; the backend sends none of them. */
  /** The chosen option. */
  option?: ProductOptionRecord
  /** Units in the cart. */
  quantity?: number
  /** The price of one unit in the cart, without add-ons. */
  price?: number
  /** The store whose option is chosen. */
  merchant_id?: string
  /** The number on the product's tile, like "x2": how many units a past order or a gift contains. */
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
  /** The store's address. */
  full_address?: string
  /** The store's location. */
  coordinates?: [lng: number, lat: number]
}

/** A size, vintage or pack of a product at one store. Shoppers buy an option, not the product itself. */
export interface ProductOptionRecord {
  option_id: string
  /** Another id, only for analytics. Carts and orders identify the option by `option_id`. */
  id?: string
  merchant_id?: string
  /** 0 means that the option isn't for sale. */
  price?: number
  /** The price before a reduction. */
  original_price?: number
  /** Units in stock. */
  quantity?: number
  /**
   * How many units a shopper can buy. If this is 0 and none are in stock, the page asks the shopper to call the
   * store.
   */
  max_purchase_quantity?: number
  option_params?: SizeAndVintage
  /** The option as a text, like "2015 750ml Bottle". If missing, the text is made from `option_params`. */
  option_str?: string
  /** Whether this option is chosen at first. */
  default_option?: boolean
  /** The add-ons that shoppers can choose with the option, like an engraving. */
  product_modifiers?: ProductModifier[]
  /** Not a price: the store credit that the shopper earns with each unit. */
  store_credit_price?: number
  /**
   * If `till_available` is above 0, the store doesn't have the option, and orders it when a shopper buys it.
   * `available_text` tells the shopper when the option will be ready.
   */
  preorder_details?: { till_available?: number; available_text?: string }
  /** The one badge that is shown as a banner over the product's picture. */
  badge?: BadgeRecord & {
    style?: string | Record<string, string>
    /** How the banner looks on the product's own page. */
    badge_style?: string | Record<string, string>
    /** How the banner looks in a list of rows. */
    discount_style?: Record<string, string>
  }
  /** Badges with a text, like "Organic". */
  product_badges?: BadgeRecord[]
  /** Badges that are shown as small icons. */
  product_badge_icons?: BadgeRecord[]
  /** Whether the store's staff recommends the option. */
  staff_pick?: boolean
  staff_pick_description?: string

  /** The add-ons that the shopper has chosen; set by our pages, not by the backend. */
  selected_product_modifiers?: ProductModifier[]
}

/**
 * A label that several products share, like "Organic". Shoppers can list all products that have the same
 * badge.
 */
export interface BadgeRecord {
  /** If present, this text is shown instead of `value`. */
  label?: string
  /** The badge's text. On a product's tile, a banner without this text isn't shown. */
  value?: string
  /** The badge's id, by which all products with this badge can be found. */
  group_id?: string
  /** The title of the list of all products with this badge, like "Made nearby". */
  group_name?: string
  /** Shown as the badge's text instead of `value`, if there is no `label`. */
  group_label?: string
  /** The badge as HTML, with its text. */
  badge_html?: string
  /** The badge as a small icon. */
  mini_badge_html?: string
}

export interface SizeAndVintage {
  /**
   * The size "6 pack 12oz Can" has the `pack` 6, the `quantity` 12, the `measure` "oz" and the `unit` "can".
   */
  size?: { pack?: number | string; quantity?: number; measure?: string; unit?: string }
  vintage?: number | string
  /** The size as a text. If present, it is shown instead of a text made from `size`. */
  text?: string
}

/** An add-on that shoppers can choose with a product, like a gift wrap. */
export interface ProductModifier {
  id: string
  title?: string
  /** In dollars, for one unit of the product. */
  fee?: number
  /** Whether the add-on is chosen at first. */
  is_default?: boolean
  /**
   * The id of the list to which the add-on belongs, like "engraving". The shopper can choose at most one
   * add-on of each list.
   */
  selector_id?: string
  /** The title of the add-on's list, like "Engraving". */
  selector_title?: string
}

/** Some lists wrap each product in a record, others don't; `productOf` reads both. */
export type ProductOrWrapper = ProductRecord | { product: ProductRecord }

export function productOf(entry: ProductOrWrapper): ProductRecord {
  return 'product' in entry && entry.product ? entry.product : (entry as ProductRecord)
}

/** Buying `quantity` units of an option saves `discount_amount` dollars. */
interface QuantityDiscount {
  quantity: number
  discount_amount: number
}

/** The discounts by product id, then by option id. */
export type QuantityDiscounts = Record<string, Record<string, QuantityDiscount[]>>

/** How a store can bring a product to the shopper's address, and what that costs, as HTML. */
export interface OfferRecord {
  /** The way of delivery, like "Shipping". */
  type_html?: string
  description_html?: string
  price_html?: string
}
