import type { MerchantRecord } from './merchant'

/** The settings for one merchant's web site: its stores, its colours, and what shoppers can do there. */
export interface WebConfig {
  web_id?: string
  colors?: Record<string, string>
  merchant_ids?: string[]
  /** The site's stores. */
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
  /** Whether the catalogue is a part of the merchant's page, and not in a frame. */
  inline_store_front?: boolean
  /** Whether our frames on the merchant's pages grow with their content. */
  dynamic_height?: boolean
  /** Whether shoppers join wine clubs on the site's own checkout page. */
  enable_wine_club_checkout_redirection?: boolean
  /** Whether shoppers buy gift cards on the site's own checkout page. */
  enable_gift_card_checkout_redirection?: boolean
  /** Whether shoppers buy tickets for events on the site's own checkout page. */
  enable_event_checkout_redirection?: boolean
  show_policies?: boolean
  /** Whether shoppers can contact the store on our pages at all, by chat or by e-mail. */
  chat?: boolean
  allow_email_contact?: boolean
  allow_chat_contact?: boolean
  show_top_menu?: boolean
  show_search_box?: boolean
  show_check_availability_button?: boolean
  /** Whether shoppers can ask to be told when a product is in stock again. */
  show_subscribe_to_back_to_stock?: boolean
  /** The buttons at the side of the merchant's page, like the cart's. */
  side_buttons?: { name: string; show?: boolean }[]
}

export interface AgeVerification {
  enable?: boolean
  header?: string
  description?: string
  /** The web page to which visitors are sent who are too young. */
  redirect_link?: string
}
