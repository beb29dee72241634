import type { OfferType } from './search'

/** An amount in dollars, as a number or a text. */
export type Amount = number | string

/** A wine club that shoppers subscribe to. */
export interface ClubRecord {
  id: string
  name?: string
  /** HTML. */
  description?: string
  image?: string
  /** The price for one billing period, before tax. */
  amount?: Amount
  /** The price for a month, as shown in lists of clubs. */
  display_amount?: Amount
  tax_amount?: Amount
  /** The price for one billing period, with tax. */
  total_amount?: Amount
  delivery_fee?: Amount
  /** Whether the signed-in shopper is a member. */
  subscribed?: boolean
  /** The billing period, like "month". */
  cycle?: string
  /** Whether the shopper can choose a membership that ends by itself, like one for 6 months. */
  limited_cycle_enabled?: boolean
  /** The numbers of billing periods after which a membership can end, like `[3, 6, 12]`. */
  limited_cycle_options?: number[]
  addons?: ClubAddonRecord[]
  /** The stores at which members can get their bottles. */
  fulfillers?: ClubFulfiller[]
}

/** A store at which the members of a club can get their bottles. */
export interface ClubFulfiller {
  name?: string
  address?: { full_address?: string }
  /** The store's id with "_merchant" after it. */
  entity_str?: string
}

export interface ClubAddonRecord {
  id: string
  /**
   * The add-on's name, like "With a piece of cheese". A record with the name "Shipping Fee" is no add-on, but
   * the fee for shipping.
   */
  description?: string
  /** Whether every member gets and pays for the add-on. */
  active?: boolean
  /** Whether this record is no add-on, but the fee for a delivery by the store. */
  is_delivery_fee?: boolean
  /** Whether each member can choose the add-on. */
  is_selectable?: boolean
  /** The price without tax. */
  subtotal_amount?: Amount
  tax_amount?: Amount
  total_amount?: Amount
}

/** A shopper's membership in a club. The amounts are for one billing period. */
export interface SubscriptionDetailsRecord {
  /** How the member gets the bottles. */
  offer_type?: OfferType
  /** The date of the next payment and delivery. */
  billing_day?: string
  /** When the shopper joined the club. */
  created_at?: string
  address?: string
  /** The last digits of the card that pays. */
  last_4?: string
  amount?: Amount
  delivery_fee?: Amount
  tax_amount?: Amount
  total_amount?: Amount
}

/** Everything that a shopper enters to join a club. */
export interface WineClubSubscriptionRequest {
  customer: { address_id?: string; payment_token: string }
  order: { offer_type: OfferType }
  /** The `entity_str` of the chosen store; missing if the club has only one store. */
  fulfiller?: string
  /** The ids of the chosen add-ons. */
  addons?: Pick<ClubAddonRecord, 'id'>[]
  /** After how many billing periods the membership ends; 0 if it goes on until someone cancels it. */
  limited_cycles?: number
  gift_info?: GiftInfo
}

/** The recipient of a purchase that is a gift. */
export interface GiftInfo {
  is_a_gift?: boolean
  name?: string
  phone_number?: string
  email?: string
  note?: string
}
