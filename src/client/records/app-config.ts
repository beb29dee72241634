import type { MerchantRecord } from './merchant'
import type { AgeVerification } from './site-config'

/** How the backend configures the phone app of one store, or of several. */
export interface AppConfigRecord {
  /** One entry for each store of the app. */
  app_configs?: AppMerchantConfig[]
  colors?: Record<string, string>
  assets?: AppAssets
  age_verification?: AgeVerification
  behavior_config?: AppBehavior
  /** Shown above the ways to sign in. */
  signup_message?: string
  apple_sign_in_enabled?: boolean
  analytics?: { google_tracker_ids?: string[]; facebook_pixel_ids?: string[] }
  /** Addresses of other companies' scripts that the app loads. */
  external_scripts?: string[]
}

export interface AppMerchantConfig {
  app_id: string
  merchant: MerchantRecord
  assets?: AppAssets
  colors?: Record<string, string>
  signup_message?: string
  /** Names this store's app in usage statistics, like "example.app1". */
  ping_stat_id?: string
}

export interface AppAssets {
  logo_path?: string
  [name: string]: string | undefined
}

export interface AppBehavior {
  side_menu_tabs?: MenuTab[]
  /** The buttons at the bottom of the screen. */
  bottom_menu_config?: MenuTab[]
  [flag: string]: boolean | MenuTab[] | undefined
}

export interface MenuTab {
  /** The key of the screen that the tab opens, like "orderHistory". */
  name: string
  /** The tab's text, like "Orders". */
  title: string
  /** A CSS class. */
  icon: string
  /** Whether the menu has this tab. */
  show: boolean
  /** Whether the tab is highlighted, because its screen is open. */
  active: boolean
  /** Whether a line separates the tab from the one before. */
  divider: boolean
  position: number
  params: { containerId?: string; [name: string]: unknown }
}

/** The barcode that a shopper shows in a store to be recognised as its customer. */
export interface IdentityBarcode {
  enabled?: boolean
  /** One barcode for each phone app, by the app's bundle identifier. */
  app_barcode?: Record<string, { image?: string; raw?: { data?: string } }>
}
