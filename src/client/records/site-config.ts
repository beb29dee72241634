import type { MerchantRecord } from './merchant'

/** How a merchant's web site wants this system to look and behave. */
export interface WebConfig {
  web_id?: string
  colors?: Record<string, string>
  merchant_ids?: string[]
  merchant_configs?: {
    merchant: MerchantRecord
    colors?: Record<string, string>
    signup_message?: string
  }[]
  behavior_config?: WebBehavior
  age_verification?: AgeVerification
  analytics?: { google_tracker_ids?: string[]; facebook_pixel_ids?: string[] }
}

interface WebBehavior {
  inline_store_front?: boolean
  dynamic_height?: boolean
  enable_wine_club_checkout_redirection?: boolean
  enable_gift_card_checkout_redirection?: boolean
  enable_event_checkout_redirection?: boolean
  show_policies?: boolean
  chat?: boolean
  allow_email_contact?: boolean
  allow_chat_contact?: boolean
  show_top_menu?: boolean
  show_search_box?: boolean
  show_check_availability_button?: boolean
  show_subscribe_to_back_to_stock?: boolean
  side_buttons?: { name: string; show?: boolean }[]
}

export interface AgeVerification {
  enable?: boolean
  header?: string
  description?: string
  redirect_link?: string
}
