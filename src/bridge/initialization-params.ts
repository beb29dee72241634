import type { MerchantRecord } from '../client/records/merchant'
import type { ColorSchemeMap } from './colors/default-colors'
import type { WidgetName } from './widget-calls'

/**
 * What a merchant's page sets for a widget's page, sent once that has started. What a page does not
 * know, it leaves alone.
 */
export type InitializationParams<Name extends WidgetName = WidgetName> = AnyWidgetParams &
  (Name extends keyof OwnParams ? OwnParams[Name] : unknown)

interface AnyWidgetParams {
  color_scheme?: Partial<ColorSchemeMap>
  /** Leaves the widget's route out of the address of the merchant's page. */
  disable_location_hash_sync?: boolean
}

/** What one widget's page reads beside that. */
interface OwnParams {
  StoreFront: {
    enable_dynamic_height?: boolean
    show_top_menu?: boolean
    show_search_box?: boolean
    show_check_availability_button?: boolean
    show_subscribe_to_back_to_stock?: boolean
    show_policies?: boolean
    store_front_url?: string
    /** Has the page begin with what the store has to say, if anything. */
    check_notifications?: boolean
  }
  Containers: {
    enable_dynamic_height?: boolean
    /** May be relative to `host_url`. */
    store_front_url?: string
    host_url?: string
  }
  ProductCard: {
    show_header?: boolean
    show_related_products?: boolean
    show_ratings?: boolean
    /** Leads to other stores' offers in place of the cart. */
    offer_mode?: boolean
  }
  StoreLocator: {
    display_mode?: 'inline' | 'modal'
    /** Which stores it looks for. */
    offer_type?: string
    /** Pictures for the map, by what they mark. */
    markers?: Record<string, string>
  }
  StoreInfo: PanelParams
  MultiStorePickerCurrentStore: PanelParams
  OrderHistory: PanelParams
  Events: PanelParams & {
    /** The site's stores, each as it stands in the configuration or by itself. */
    associated_merchants?: (MerchantRecord | { merchant: MerchantRecord })[]
    store_front_url?: string
  }
  /** `merchant` may be its id alone. The store's page does what no code of the merchant's does. */
  Notifications: PanelParams & { merchant?: MerchantRecord | string; store_front_url?: string }
  WineClub: PanelParams & { should_link_to_plan_page?: boolean }
  GiftCards: PanelParams
  Chat: { allow_email_contact?: boolean; allow_chat_contact?: boolean }
}

interface PanelParams {
  show_header?: boolean
  /** The frame grows with its content. */
  enable_dynamic_height?: boolean
}
