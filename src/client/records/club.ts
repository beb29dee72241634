import type { OfferType } from './search'

/** Dollars, as a number or as its text. */
export type Amount = number | string

/** A wine club that shoppers subscribe to. */
export interface ClubRecord {
  id: string
  name?: string
  /** Markup. */
  description?: string
  image?: string
  /** One cycle, before tax. */
  amount?: Amount
  /** For each month, as the club's card shows it. */
  display_amount?: Amount
  tax_amount?: Amount
  total_amount?: Amount
  delivery_fee?: Amount
  /** By the signed-in shopper. */
  subscribed?: boolean
  cycle?: string
  limited_cycle_enabled?: boolean
  limited_cycle_options?: number[]
  addons?: ClubAddonRecord[]
  fulfillers?: { name?: string; address?: { full_address?: string }; entity_str?: string }[]
}

export interface ClubAddonRecord {
  id: string
  /** "Shipping Fee" marks the one for shipping. */
  description?: string
  active?: boolean
  is_delivery_fee?: boolean
  is_selectable?: boolean
  subtotal_amount?: Amount
  tax_amount?: Amount
  total_amount?: Amount
}

export interface SubscriptionDetailsRecord {
  offer_type?: OfferType
  billing_day?: string
  created_at?: string
  address?: string
  last_4?: string
  amount?: Amount
  delivery_fee?: Amount
  tax_amount?: Amount
  total_amount?: Amount
}
