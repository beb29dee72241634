import type { AddressRecord } from './address'
import type { ModifierChoice } from './cart'
import type { CustomerRecord } from './customer'
import type { ProductRecord } from './product'
import type { OfferType } from './search'

/** The body of an order: the same for its options, times and totals as for placing it. */
export interface OrderRecord {
  offer_type: OfferType
  tip?: number | string
  coupon?: string
  add_delivery_fee?: boolean
  products: OrderLine[]
  is_a_gift?: boolean
  delivery_window?: OrderWindow
  pickup_window?: OrderWindow
  /** The start of `pickup_window`. */
  pickup_day?: LocalTime
  gift_note?: string
  gift_phone_number?: string
  gift_name?: string
  order_note?: string
  attach_note?: boolean
  gift_card_data?: { to?: string; email?: string; notes?: string }
  store_credit?: true
  /** The `code` of a `ShippingOption`. */
  shipping_option?: string
  order_options?: OrderOption[]
}

export interface OrderLine {
  product: {
    product_id: string
    option_id: string
    merchant_id: string
    /** Of one unit, without add-ons. The backend refuses an order whose prices are not its own. */
    price: number
    quantity: number
    product_modifiers: ModifierChoice[]
  }
}

/** A time on the store's own clock, without a zone; see `readLocalTime`. */
type LocalTime = string | Date

export interface OrderWindow {
  start: LocalTime
  end?: LocalTime
}

/** What a store can serve next: at once, or within a window. */
export type OfferedWindow = 'Now' | { start: string; end: string }

export interface OrderOption {
  key: string
  display_name?: string
  display_fee?: string
  subtitle?: string
  required?: boolean
}

export interface ShippingOption {
  code: string
  pretty_name?: string
  amount?: number
}

/** A priced line, ready to be shown. The line with the key "total_amount" is the total. */
export interface PriceDescriptor {
  key?: string
  title: string
  value: string
}

export interface TotalsRecord {
  tax?: number
  discount?: number
  discounted_subtotal_amount?: number
  store_credit_used?: number
  delivery_fee?: {
    amount?: number
    reason?: string
    prevent_sale?: boolean
    force_delivery_fee?: boolean
  }
  shipping_options?: ShippingOption[]
  shipping_option?: ShippingOption
  price_descriptors?: PriceDescriptor[]
}

/** The shopper's part of an order that is placed. An order for pick-up has no address. */
export interface FinalCustomer {
  id: string
  phone_number: string
  address?: AddressRecord
  billing_address?: AddressRecord
  payment_method: Record<string, string>
  storeCredits?: number
}

export interface PlacedOrderAnswer {
  order: PlacedOrder
  user?: {
    id?: string
    name?: string
    phone?: string
    delivery_address?: { full_address?: string }
  }
  customer_user?: CustomerRecord
}

export interface PlacedOrder {
  id: string
  transaction_id?: string
  type?: string
  subtotal_amount?: number
  original_subtotal_amount?: number
  discount_amount?: number
  tax_amount?: number
  tip_amount?: number
  total_amount?: number
  store_credit_earned?: number
  store_credit_used?: number
  order_note?: string
  /** A warning for the shopper. */
  transaction_note?: string
  delivery_fee?: { amount?: number }
  shipping_option?: { amount?: number }
  price_descriptors?: PriceDescriptor[]
  single_product_orders?: SingleProductOrder[]
}

export interface HistoryOrderRecord {
  id: string
  /** The number that the shopper sees. */
  short_id?: string
  type?: OfferType | 'scheduled'
  pretty_type?: string
  created_at?: string
  subtotal_amount?: number
  tax_amount?: number
  tip_amount?: number
  total_amount?: number
  shipping_information?: { tracking_numbers?: string[] }
  single_product_orders?: SingleProductOrder[]
}

interface SingleProductOrder {
  product: ProductRecord
  quantity: number
  price?: number
}
