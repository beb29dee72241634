import type { MerchantRecord } from '../client/records/merchant'
import type { ColorSchemeMap } from './colors/default-colors'
import type { WidgetName } from './widget-calls'

/**
 * Settings that a merchant's page sends to a widget's page as soon as the widget's page has started. Unknown
 * settings are ignored.
 */
export type InitializationParams<Name extends WidgetName = WidgetName> = AnyWidgetParams &
  (Name extends keyof ParamsByWidget ? ParamsByWidget[Name] : unknown)

interface AnyWidgetParams {
  color_scheme?: Partial<ColorSchemeMap>
  /** Leaves the widget's route out of the address of the merchant's page. */
  disable_location_hash_sync?: boolean
}

/** The further settings of each widget. */
interface ParamsByWidget {
  StoreFront: {
    /** Whether the frame grows with its content. */
    enable_dynamic_height?: boolean
    show_top_menu?: boolean
    show_search_box?: boolean
    show_check_availability_button?: boolean
    show_subscribe_to_back_to_stock?: boolean
    show_policies?: boolean
    /** The page of the merchant's site that has the store front. */
    store_front_url?: string
    /** Whether the store front first shows the store's notifications, if there are any. */
    check_notifications?: boolean
  }
  /** Lists, sliders and tiles of products and banners, as a store has arranged them. */
  Containers: {
    enable_dynamic_height?: boolean
    /** The page with the store front. The address can be relative to `host_url`. */
    store_front_url?: string
    /** The address of the merchant's site. */
    host_url?: string
  }
  ProductCard: {
    show_header?: boolean
    show_related_products?: boolean
    show_ratings?: boolean
    /** Whether the card leads to the offers of several stores, and not into the cart. */
    offer_mode?: boolean
  }
  StoreLocator: {
    display_mode?: 'inline' | 'modal'
    /** Shows only stores whose orders reach the shopper in this way: "delivery". */
    offer_type?: string
    /** The addresses of the map's marker pictures, by the kind of place. */
    markers?: Record<string, string>
  }
  StoreInfo: PanelParams
  /** On a site with several stores: the store that the shopper has chosen. */
  MultiStorePickerCurrentStore: PanelParams
  OrderHistory: PanelParams
  Events: PanelParams & {
    /** The site's stores, as plain records or as the site's configuration has them. */
    associated_merchants?: (MerchantRecord | { merchant: MerchantRecord })[]
    store_front_url?: string
  }
  /**
   * `merchant` can be a record or an id. A notification's button leads to `store_front_url`, unless the
   * merchant's own code handles it.
   */
  Notifications: PanelParams & { merchant?: MerchantRecord | string; store_front_url?: string }
  WineClub: PanelParams & {
    /** Whether a tap on a club opens the merchant's own page for the club, and no screen of ours. */
    should_link_to_plan_page?: boolean
  }
  GiftCards: PanelParams
  Chat: { allow_email_contact?: boolean; allow_chat_contact?: boolean }
}

interface PanelParams {
  show_header?: boolean
  /** Whether the frame grows with its content. */
  enable_dynamic_height?: boolean
}
