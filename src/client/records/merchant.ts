import type { ActionStep } from './container'

/**
 * A store. Any field but the id may be absent; lists of stores bring thinner records than
 * the answer about one store.
 */
export interface MerchantRecord {
  /** Always 24 characters. */
  id: string
  name?: string
  address?: MerchantAddress
  phone_number?: string
  email?: string
  /** The contact e-mail that shoppers see. */
  display_email?: string
  website?: string
  /** Also the hours for pick-up. */
  business_hours?: WeekHours
  delivery_hours?: WeekHours
  /** Some answers say `pick_up` instead; read either. */
  pickup?: boolean
  pick_up?: boolean
  delivery?: boolean
  shipping?: boolean
  delivery_areas?: { areas?: DeliveryArea[] }
  tip_config?: TipConfig
  allow_store_credit_use?: boolean
  /** The shopper decides whether store credit is used; otherwise it always is, where it can be. */
  user_defined_store_credit?: boolean
  /** Credit can be used only by a shopper who holds more than this. */
  minimum_store_credit_amount?: number
  store_credit_points_mode?: boolean
  allow_future_orders?: boolean
  /** Markup. */
  personalized_merchant_message?: string
  /** Base64. */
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
  app_info?: { unified_link?: string; feature_path?: string }
  assets?: { campaign_logo_on_light_background?: { img?: string } }
  merchant_type?: string
  /** Whether shoppers can order from it here. */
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
  address_properties?: { lat?: number; lng?: number }
}

/** Longitude first. */
export type LngLat = [lng: number, lat: number]

export type Weekday = 'sun' | 'mon' | 'tue' | 'wed' | 'thu' | 'fri' | 'sat'

/**
 * Times of day as "HH:mm". A missing day is a closed day; a closing time before the opening time is
 * in the next morning.
 */
export type WeekHours = { [Day in Weekday]?: DayOpening }

interface DayOpening {
  opening?: string
  closing?: string
  /** The usual hours of a day that is an exception, like a holiday. */
  original_hours?: { opening?: string; closing?: string }
  message?: string
}

export interface DeliveryArea {
  id?: string
  coordinates?: LngLat[][]
  /** "pay_per_mile" adds to `base_fee` by distance; anything else is the flat `delivery_fee`. */
  delivery_fee_type?: string
  base_fee?: number
  delivery_fee?: number
  /** The flat fee is due whatever the order's amount. */
  force_delivery_fee?: boolean
  /** Delivery is free above this amount. */
  minimum_delivery?: number
}

export interface TipConfig {
  /** Percent of the total. */
  tip_levels?: number[]
  allow_custom_tip?: boolean
  allow_cash_tip?: boolean
  allow_delivery_tip?: boolean
  allow_pickup_tip?: boolean
  default_delivery_tip?: TipChoice
  default_pickup_tip?: TipChoice
}

export type TipChoice = number | 'cash' | 'custom'

/** A store's message that the phone app shows once. */
export interface AppNotificationRecord {
  id?: string
  title?: string
  body?: string
  disclaimer?: string
  image_url?: string
  actions?: MessageAction[]
}

/** A button of a message: `callback` is a word ("push" for phones), a dot and the name of an action. */
export interface MessageAction {
  title?: string
  callback?: string
  params?: ActionStep['params']
}

/** One of a store's messages to its shoppers. */
export interface MerchantMessageRecord {
  title?: string
  body?: string
  image_url?: string
  start_date?: string
  active?: boolean
  actions?: MessageAction[]
}

/** A store that sells what was asked for, with the products it has. */
export interface SupplyingMerchant {
  entity: MerchantRecord
  products?: { id: string; integrated?: boolean }[]
}

export interface MerchantOffer {
  merchant: MerchantRecord
  offer_types?: Record<string, boolean>
}
