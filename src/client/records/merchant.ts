import type { ActionStep } from './container'

/**
 * A store. Any field but the id may be missing: in a list, stores have fewer fields than in the answer
 * about a single store.
 */
export interface MerchantRecord {
  /** Always 24 characters. Our scripts recognise a store's id in a URL by this length. */
  id: string
  name?: string
  address?: MerchantAddress
  phone_number?: string
  email?: string
  /** The e-mail address shown to shoppers. */
  display_email?: string
  website?: string
  /** The opening hours, which are also the hours for pick-up. */
  business_hours?: WeekHours
  delivery_hours?: WeekHours
  /** Whether the store offers pick-up. Some answers name this field `pick_up`, so both have to be read. */
  pickup?: boolean
  pick_up?: boolean
  delivery?: boolean
  shipping?: boolean
  delivery_areas?: { areas?: DeliveryArea[] }
  tip_config?: TipConfig
  /** Whether shoppers can pay with store credit. */
  allow_store_credit_use?: boolean
  /** If true, the shopper decides whether to use store credit; otherwise it is used whenever possible. */
  user_defined_store_credit?: boolean
  /** Only shoppers with at least this much store credit can use it. */
  minimum_store_credit_amount?: number
  /** Whether store credit is shown as points, like "12 Points", and not in dollars. */
  store_credit_points_mode?: boolean
  /** Whether shoppers can order for a later day. */
  allow_future_orders?: boolean
  /** Shown after an order, as HTML. */
  personalized_merchant_message?: string
  /** Shown on the phone app's page about the store. Encoded in Base64. */
  app_message?: string
  app_notification?: AppNotificationRecord
  referral_program?: {
    enabled?: boolean
    title?: string
    message?: string
    amount?: number
    percentage?: number
  }
  wine_club?: { enabled?: boolean; name?: string; information?: string; image?: string }
  /** `unified_link` leads to the store's phone app, `feature_path` is the picture behind the store's card. */
  app_info?: { unified_link?: string; feature_path?: string }
  /** `img` is the address of the store's logo. */
  assets?: { campaign_logo_on_light_background?: { img?: string } }
  /** The kind of business, like "Package Stores". */
  merchant_type?: string
  /** Whether shoppers can order from this store on our pages. */
  integrated?: boolean
  /** Only stores that are "active" can be chosen. */
  onboarding_state?: string
}

export interface MerchantAddress {
  street_address?: string
  city?: string
  state?: string
  zipcode?: string
  country_code?: string
  full_address?: string
  location?: { coordinates?: LngLat }
  /** The same coordinates as in `location`. */
  address_properties?: { lat?: number; lng?: number }
}

/** Longitude first. */
export type LngLat = [lng: number, lat: number]

export type Weekday = 'sun' | 'mon' | 'tue' | 'wed' | 'thu' | 'fri' | 'sat'

/**
 * Times of day as "HH:mm". On a missing day the store is closed. A closing time before the opening time
 * means the next morning.
 */
export type WeekHours = { [Day in Weekday]?: DayOpening }

interface DayOpening {
  opening?: string
  closing?: string
  /**
   * The usual hours of this weekday. Only present if `opening` and `closing` are an exception, as on a holiday.
   */
  original_hours?: { opening?: string; closing?: string }
  /** A text for shoppers beside the hours, like the name of a holiday. */
  message?: string
}

export interface DeliveryArea {
  id?: string
  coordinates?: LngLat[][]
  /**
   * With "pay_per_mile", the fee is `base_fee` and an amount for each mile. With any other text, the fee is
   * `delivery_fee`.
   */
  delivery_fee_type?: string
  base_fee?: number
  delivery_fee?: number
  /** If true, the shopper pays the fee for every order, however large. */
  force_delivery_fee?: boolean
  /** Not the smallest order that is delivered: above this amount, delivery is free. */
  minimum_delivery?: number
}

export interface TipConfig {
  /** The percentages that shoppers can choose, like `[10, 15, 20]`. */
  tip_levels?: number[]
  allow_custom_tip?: boolean
  allow_cash_tip?: boolean
  allow_delivery_tip?: boolean
  allow_pickup_tip?: boolean
  /** The tip that is chosen at first, before the shopper chooses another one. */
  default_delivery_tip?: TipChoice
  default_pickup_tip?: TipChoice
}

export type TipChoice = number | 'cash' | 'custom'

/** A store's message that the phone app and the store front show. */
export interface AppNotificationRecord {
  id?: string
  title?: string
  body?: string
  disclaimer?: string
  image_url?: string
  actions?: MessageAction[]
}

/** A button of a message. */
export interface MessageAction {
  title?: string
  /** What a tap on the button does: "push.openProduct" starts the action "openProduct". */
  callback?: string
  params?: ActionStep['params']
}

/** A message in the list of a store's notifications. */
export interface MerchantMessageRecord {
  title?: string
  body?: string
  image_url?: string
  start_date?: string
  active?: boolean
  actions?: MessageAction[]
}

/** A store that sells some of the requested products, with these products. */
export interface SupplyingMerchant {
  entity: MerchantRecord
  products?: { id: string; integrated?: boolean }[]
}

/** A store that can sell to the shopper, with its ways of delivery. */
export interface MerchantOffer {
  merchant: MerchantRecord
  /** Whether the store delivers, ships or has the product for pick-up: `{ delivery: true }`. */
  offer_types?: Record<string, boolean>
}
