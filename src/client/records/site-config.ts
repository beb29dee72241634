import type { MerchantRecord } from './merchant'

/** How a merchant's web site wants this system to look and behave. */
export interface WebConfig {
  /** Identifies this configuration. */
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
  /**
   * Whether the merchant has its own page on which shoppers join a wine club. Our pages then lead there. The
   * next two fields say the same of buying gift cards and tickets for events.
   */
  enable_wine_club_checkout_redirection?: boolean
  enable_gift_card_checkout_redirection?: boolean
  enable_event_checkout_redirection?: boolean
  show_policies?: boolean
  /** Whether shoppers can contact the store on our pages at all. The next two fields say in which ways. */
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
  /** Where visitors go who are too young. */
  redirect_link?: string
}
