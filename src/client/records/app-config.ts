import type { MerchantRecord } from './merchant'
import type { AgeVerification } from './site-config'

/** How the backend configures the phone app of one store, or of several. */
export interface AppConfigRecord {
  app_configs?: AppMerchantConfig[]
  colors?: Record<string, string>
  assets?: AppAssets
  age_verification?: AgeVerification
  behavior_config?: AppBehavior
  signup_message?: string
  apple_sign_in_enabled?: boolean
  analytics?: { google_tracker_ids?: string[]; facebook_pixel_ids?: string[] }
  external_scripts?: string[]
}

export interface AppMerchantConfig {
  app_id: string
  merchant: MerchantRecord
  assets?: AppAssets
  colors?: Record<string, string>
  signup_message?: string
  ping_stat_id?: string
}

export interface AppAssets {
  logo_path?: string
  [name: string]: string | undefined
}

export interface AppBehavior {
  side_menu_tabs?: MenuTab[]
  bottom_menu_config?: MenuTab[]
  [flag: string]: boolean | MenuTab[] | undefined
}

export interface MenuTab {
  name: string
  title: string
  icon: string
  show: boolean
  active: boolean
  divider: boolean
  position: number
  params: { containerId?: string; [name: string]: unknown }
}

/** The shopper's barcode in each app, by the app's bundle identifier. */
export interface IdentityBarcode {
  enabled?: boolean
  app_barcode?: Record<string, { image?: string; raw?: { data?: string } }>
}
