import type { AddressRecord } from './address'
import type { ModifierChoice } from './cart'
import type { CustomerRecord } from './customer'
import type { ProductRecord } from './product'
import type { OfferType } from './search'

/** An order as it is sent, to ask for its options, times and totals as well as to place it. */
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
    /** The price of one unit, without add-ons. The backend refuses an order with a wrong price. */
    price: number
    quantity: number
    product_modifiers: ModifierChoice[]
  }
}

/** A time in the store's time zone, without naming the zone; see `readLocalTime`. */
type LocalTime = string | Date

export interface OrderWindow {
  start: LocalTime
  end?: LocalTime
}

/** A time that a store offers for pick-up or delivery: at once, or a time window. */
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

/** A row of the bill, ready to be shown. The row with the key "total_amount" is the total. */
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

/** The customer's part of an order. An order for pick-up has no address. */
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
