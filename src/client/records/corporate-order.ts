import type { OrderLine } from './order'

/** A company's order of the same gift for many recipients. */
export interface CorporateOrderRecord {
  id: string
  /** "pending" means that the order has been placed. */
  state?: string
  recipients?: RecipientRecord[]
  [field: string]: unknown
}

export interface RecipientRecord {
  id: string
  name?: string
  email?: string
  phone_number?: string
  gift_note?: string
  address?: {
    street_address?: string
    city?: string
    state?: string
    zipcode?: string
    apt?: string
  }
}

export interface CorporateOrderCart {
  /** How the gifts reach the recipients: "delivery", "shipping" or "pick_up". */
  offer_type?: string
  /** What each recipient gets. */
  products: OrderLine[]
}
