import type { AddressRecord } from './address'
import type { ModifierChoice } from './cart'
import type { CustomerRecord } from './customer'
import type { ProductRecord } from './product'
import type { OfferType } from './search'

/** An order as sent to the backend: first to load possible extras, times and the total, then to place it. */
export interface OrderRecord {
  /** How the order reaches the shopper. */
  offer_type: OfferType
  /** In dollars. */
  tip?: number | string
  /** The coupon's name, like "HARVEST10". */
  coupon?: string
  /** Whether the shopper accepts a fee for delivery. Our own pages always send true. */
  add_delivery_fee?: boolean
  products: OrderLine[]
  is_a_gift?: boolean
  delivery_window?: TimeWindow
  pickup_window?: TimeWindow
  /** Not a day, but the time at which `pickup_window` starts. */
  pickup_day?: StoreLocalTime
  /** The greeting that goes with the gift. */
  gift_note?: string
  /** The recipient's phone number. */
  gift_phone_number?: string
  /** The recipient's name. */
  gift_name?: string
  /** The shopper's note for the courier or the store. */
  order_note?: string
  /** Whether the backend also stores `order_note` with the delivery address, for later orders. */
  attach_note?: boolean
  /** The recipient of the gift cards in the order: `to` is a name, `notes` a greeting. */
  gift_card_data?: { to?: string; email?: string; notes?: string }
  /** Whether store credit pays for a part of the order. */
  store_credit?: true
  /** The `code` of a `ShippingOption`. */
  shipping_option?: string
  /** The extras for the whole order that the shopper has chosen. */
  order_options?: OrderExtra[]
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

/** A time in the store's time zone, like "2026-03-01T18:00:00". The text doesn't name the zone. */
type StoreLocalTime = string | Date

export interface TimeWindow {
  start: StoreLocalTime
  end?: StoreLocalTime
}

/** A time that a store offers for pick-up or delivery: at once, or a time window. */
export type OfferedTime = 'Now' | { start: string; end: string }

/** An extra for the whole order, like a signature at the door. Products have add-ons instead. */
export interface OrderExtra {
  key: string
  display_name?: string
  display_fee?: string
  subtitle?: string
  required?: boolean
}

export interface ShippingOption {
  /** Like "ground". */
  code: string
  /** Like "Ground, 3 to 5 days". */
  pretty_name?: string
  /** The price in dollars. */
  amount?: number
}

/** A row of the bill, as the shopper sees it. The row with the key "total_amount" is the total. */
export interface PriceDescriptor {
  key?: string
  title: string
  /** The amount as a text, like "$12.00". */
  value: string
}

export interface TotalsRecord {
  tax?: number
  discount?: number
  /** The price of all products after the discount. */
  discounted_subtotal_amount?: number
  /** The part of the shopper's store credit that pays for this order. */
  store_credit_used?: number
  delivery_fee?: {
    amount?: number
    /** Tells the shopper why there is a fee, or why the order can't be delivered. */
    reason?: string
    /** Whether the order is too small to be delivered, even for a fee. */
    prevent_sale?: boolean
    /** Whether the store charges the fee without asking the shopper first. */
    force_delivery_fee?: boolean
  }
  /** All kinds of shipping that the shopper can choose from. */
  shipping_options?: ShippingOption[]
  /** The kind of shipping that is in these totals. */
  shipping_option?: ShippingOption
  price_descriptors?: PriceDescriptor[]
}

/** Who orders and pays. An order for pick-up has no `address`. */
export interface FinalCustomer {
  id: string
  phone_number: string
  address?: AddressRecord
  billing_address?: AddressRecord
  /**
   * How the order is paid. `nonce` is a one-time code for a new card, from the payment processor.
   * `payment_method_token` is the id of a stored payment method.
   */
  payment_method: Record<string, string>
  /** The shopper's whole credit at the store. */
  storeCredits?: number
}

export interface PlacedOrderAnswer {
  order: PlacedOrder
  /** The shopper's name, phone and address in this order, for the confirmation. */
  user?: {
    id?: string
    name?: string
    phone?: string
    delivery_address?: { full_address?: string }
  }
  /** The shopper's account after the order. */
  customer_user?: CustomerRecord
}

export interface PlacedOrder {
  id: string
  transaction_id?: string
  /** How the order reaches the shopper, like "delivery". */
  type?: string
  subtotal_amount?: number
  /** The price of all products before the discount. */
  original_subtotal_amount?: number
  discount_amount?: number
  tax_amount?: number
  tip_amount?: number
  total_amount?: number
  /** The store credit that the shopper gets for this order. */
  store_credit_earned?: number
  store_credit_used?: number
  order_note?: string
  /** A warning that the shopper sees after the order, for example that the store got the order twice. */
  transaction_note?: string
  delivery_fee?: { amount?: number }
  shipping_option?: { amount?: number }
  price_descriptors?: PriceDescriptor[]
  /** The lines of this order. */
  single_product_orders?: SingleProductOrder[]
}

/** An order in the shopper's order history. */
export interface HistoryOrderRecord {
  id: string
  /** The number that the shopper sees. */
  short_id?: string
  /** How the order reaches the shopper; "scheduled" is a delivery at a chosen time. */
  type?: OfferType | 'scheduled'
  /** The type as a text for the shopper. */
  pretty_type?: string
  created_at?: string
  subtotal_amount?: number
  tax_amount?: number
  tip_amount?: number
  total_amount?: number
  shipping_information?: { tracking_numbers?: string[] }
  /** The lines of this order. */
  single_product_orders?: SingleProductOrder[]
}

/** A line of an order: one product with its quantity. */
interface SingleProductOrder {
  product: ProductRecord
  quantity: number
  price?: number
}
