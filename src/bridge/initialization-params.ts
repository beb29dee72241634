import type { MerchantRecord } from '../client/records/merchant'
import type { ColorSchemeMap } from './colors/default-colors'
import type { WidgetName } from './widget-calls'

/** Settings that a merchant's page sends to a widget. Widgets ignore settings that they don't know. */
export type InitializationParams<Name extends WidgetName = WidgetName> = AnyWidgetParams &
  (Name extends keyof ParamsByWidget ? ParamsByWidget[Name] : unknown)

interface AnyWidgetParams {
  color_scheme?: Partial<ColorSchemeMap>
  /** Whether to keep the widget's current screen out of the URL of the merchant's page. */
  disable_location_hash_sync?: boolean
}

/** The settings that only some widgets have, by the widget's name. */
interface ParamsByWidget {
  StoreFront: {
    /** Whether the frame grows with its content. */
    enable_dynamic_height?: boolean
    show_top_menu?: boolean
    show_search_box?: boolean
    show_check_availability_button?: boolean
    show_subscribe_to_back_to_stock?: boolean
    show_policies?: boolean
    /** The URL of the merchant's page that shows the store's products. */
    store_front_url?: string
    /** Whether the widget first shows the store's news, if there are any. */
    check_notifications?: boolean
  }
  /** Lists, sliders and tiles of products and banners, as a store has arranged them. */
  Containers: {
    enable_dynamic_height?: boolean
    /** The URL of the merchant's page with the store's products. It can be relative to `host_url`. */
    store_front_url?: string
    /** The URL of the merchant's site. */
    host_url?: string
  }
  ProductCard: {
    show_header?: boolean
    show_related_products?: boolean
    show_ratings?: boolean
    /** Whether the card has a button "View Offers", instead of the usual buttons for the cart. */
    offer_mode?: boolean
    /** Whether properties like the region are links, for which the merchant's page gets `propertyClick`. */
    show_property_links?: boolean
  }
  StoreLocator: {
    display_mode?: 'inline' | 'modal'
    /** Which stores the map shows, like "supply_chain": see `StoreQuery`. */
    offer_type?: string
    /** SVG pictures for the map's pins, by the kind of store. "current_bar" is the pin of a selected bar. */
    markers?: Record<string, string>
  }
  StoreInfo: PanelParams
  /** A widget that shows which of the site's stores the shopper has chosen. */
  MultiStorePickerCurrentStore: PanelParams
  OrderHistory: PanelParams
  Events: PanelParams & {
    /** All stores of the site. */
    associated_merchants?: (MerchantRecord | { merchant: MerchantRecord })[]
    store_front_url?: string
  }
  /** `merchant` is the store's record or id. The button of a notification opens `store_front_url`. */
  Notifications: PanelParams & { merchant?: MerchantRecord | string; store_front_url?: string }
  WineClub: PanelParams & {
    /** Whether a tap on a wine club opens the merchant's own page about the club, instead of our screen. */
    should_link_to_plan_page?: boolean
  }
  GiftCards: PanelParams
  Chat: {
    allow_email_contact?: boolean
    allow_chat_contact?: boolean
    /** Whether the chat is in a panel that is closed at first. */
    in_panel?: boolean
  }
}

interface PanelParams {
  show_header?: boolean
  /** Whether the frame grows with its content. */
  enable_dynamic_height?: boolean
}
