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
  fulfillers?: ClubFulfiller[]
}

/** A store from which a club's bottles come. */
export interface ClubFulfiller {
  name?: string
  address?: { full_address?: string }
  entity_str?: string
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

/** All that somebody says who joins a club. */
export interface WineClubSubscriptionRequest {
  customer: { address_id?: string; payment_token: string }
  order: { offer_type: OfferType }
  /** The `entity_str` of a store; none where there is one only. */
  fulfiller?: string
  /** The plan, by its id. */
  addons?: Pick<ClubAddonRecord, 'id'>[]
  /** After how many cycles it ends; 0 for a membership until it is canceled. */
  limited_cycles?: number
  gift_info?: GiftInfo
}

/** Who gets what was bought, when it is not the shopper herself. */
export interface GiftInfo {
  is_a_gift?: boolean
  name?: string
  phone_number?: string
  email?: string
  note?: string
}
