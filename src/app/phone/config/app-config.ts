import type {
  AppAssets,
  AppBehavior,
  AppMerchantConfig,
  MenuTab,
} from '../../../client/records/app-config'
import type { MerchantRecord } from '../../../client/records/merchant'
import type { AgeVerification } from '../../../client/records/site-config'
import { appSettings } from '../../../tools/app-settings'
import { settings } from '../../../tools/settings'
import { DEFAULT_BOTTOM_MENU, DEFAULT_SIDE_MENU } from './default-menus'

/** The app's settings: the defaults of its build, changed by the backend's configuration. */
export interface AppConfig {
  /** The app works only for "merchant". It sends this in its usage reports (pings). */
  storeType: string
  /** The store that the app shows. */
  storeId: string
  /** All stores of the app. Undefined if the app has only one. */
  storeIds?: string[]
  /** The app's id in usage reports (pings). It can differ from store to store. */
  appId: string
  /** The app's id on Google Play. */
  packageName: string
  /** The app's id at the backend, not in Apple's App Store. */
  bundleId: string
  /** The app's number in Apple's App Store. */
  appleId: string
  appVersion: string
  merchantName: string
  merchantLogo: string
  /** If false, the home screen shows the merchant's name and no logo. */
  useMerchantLogo: boolean
  sideMenuTabs: readonly MenuTab[]
  /** Which features the app shows, and the tabs of its bottom menu. */
  behaviorConfig: AppBehavior
  ageVerification: AgeVerification
  external_payments: { allow_apple_pay: boolean; apple_pay_merchant_id: string }
  appleSignInEnabled?: boolean
  googleTrackerIds?: readonly string[]
  facebookPixelIds?: readonly string[]
  /** The URLs of the app's pictures. */
  assets: AppAssets
  /** The stores of the app, each with its own settings. */
  appConfigRaw: AppMerchantConfig[]
  /** The backend's records of the stores in `appConfigRaw`. */
  merchantsData: MerchantRecord[]
  signupMessage?: string
}

/** The settings of the app's build, which apply where the backend's configuration has no other value. */
export function defaultConfig(): AppConfig {
  const { bundleId: packageName } = settings
  return {
    storeType: 'merchant',
    storeId: appSettings.storeId,
    appId: packageName,
    packageName,
    bundleId: packageName.split('.').at(-1)!,
    appleId: appSettings.appleId,
    appVersion: appSettings.version,
    merchantName: appSettings.storeName,
    merchantLogo: appSettings.logo,
    useMerchantLogo: true,
    sideMenuTabs: DEFAULT_SIDE_MENU,
    behaviorConfig: {
      search: true,
      filter: true,
      profile: true,
      missing_store_credit: true,
      cart: true,
      merchant_logo: true,
      chat: false,
      bottom_menu: false,
      show_check_availability_button: false,
      bottom_menu_config: [...DEFAULT_BOTTOM_MENU],
    },
    ageVerification: { enable: true, header: 'Are you over 21?', description: '' },
    external_payments: {
      allow_apple_pay: appSettings.applePay.allowed,
      apple_pay_merchant_id: appSettings.applePay.merchantId,
    },
    assets: {},
    appConfigRaw: [],
    merchantsData: [],
  }
}
