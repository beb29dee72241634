import type { PriceDescriptor } from './order'

/** A line of an order without a cart: tickets for an event, or a gift card. */
export interface OrderItemRecord {
  item_type: 'event_ticket' | 'gift_card'
  /** The id of the event or of the gift card. */
  item_id: string
  /** Shown to the shopper. The backend doesn't get it. */
  item_description?: string
  item_quantity: number
  item_price?: number
  /** The recipient of a gift card, with the greeting. */
  item_metadata?: {
    to?: string | null
    email?: string | null
    /** The greeting, in an order from one of our own pages. */
    notes?: string | null
    /** The greeting, in an order from a custom element on a merchant's page. */
    note?: string | null
  }
}

/** The prices of an order that isn't placed yet. */
export interface OrderPreviewRecord {
  payment_details?: {
    /** The rows of the bill. */
    price_descriptors?: PriceDescriptor[]
    /** In dollars. */
    total_amount?: { units?: number | string }
  }
}

/** An order of tickets or of a gift card that the shopper has placed. */
export interface SentOrderRecord extends OrderPreviewRecord {
  /** Shoppers see its first eight characters as the order's number. */
  id: string
  /** The store that got the order; `node_id` is its id. */
  receiver?: { node_id?: string }
  order_items?: { number_of_units?: number; description?: string }[]
  payment_method?: {
    info?: {
      card_type?: string
      image_url?: string
      last_4?: string
      expiration_month?: string
      expiration_year?: string
    }
  }
}
