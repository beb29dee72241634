import type {
  AppBehavior,
  AppConfigRecord,
  AppMerchantConfig,
} from '../../../client/records/app-config'
import { asList } from '../../../tools/as-list'
import { isPresent } from '../../../tools/is-blank'
import { isObjectBlank } from '../../../tools/is-object-blank'
import type { AppConfig } from './app-config'
import { DEFAULT_BOTTOM_MENU } from './default-menus'

/** Returns those settings that the backend's configuration contains. All others keep their defaults. */
export function configFrom(record: AppConfigRecord): Partial<AppConfig> {
  const apps = asList(record.app_configs).filter(({ merchant }) => merchant)
  const { age_verification, analytics, signup_message } = record
  return {
    ...storeIdsFrom(apps),
    appConfigRaw: apps,
    merchantsData: apps.map(({ merchant }) => merchant),
    assets: record.assets ?? {},
    ...(isPresent(age_verification) && { ageVerification: age_verification }),
    ...featuresAndMenusFrom(record.behavior_config),
    ...(signup_message && { signupMessage: signup_message }),
    appleSignInEnabled: record.apple_sign_in_enabled,
    ...(isPresent(analytics) && {
      googleTrackerIds: asList(analytics?.google_tracker_ids),
      facebookPixelIds: asList(analytics?.facebook_pixel_ids),
    }),
  }
}

function storeIdsFrom(apps: readonly AppMerchantConfig[]): Partial<AppConfig> {
  const storeIds = [...new Set(apps.map(({ merchant }) => merchant.id))]
  const [storeId] = storeIds
  if (!storeId) return {}
  return apps.length > 1 ? { storeId, storeIds } : { storeId }
}

/**
 * If every feature is off and no menu has tabs, the merchant hasn't filled in this part of the configuration.
 * The app then keeps its usual features and menus.
 */
function featuresAndMenusFrom(behavior?: AppBehavior): Partial<AppConfig> {
  if (!behavior || isObjectBlank(behavior)) return {}
  const { side_menu_tabs: tabs, bottom_menu_config: bottom, ...flags } = behavior
  return {
    ...(tabs?.length && { sideMenuTabs: tabs }),
    behaviorConfig: {
      ...flags,
      bottom_menu_config: bottom?.length ? bottom : [...DEFAULT_BOTTOM_MENU],
    },
  }
}
