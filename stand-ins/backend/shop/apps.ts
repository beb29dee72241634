import type { AppConfigRecord, MenuTab } from '../../../src/client/records/app-config'
import { ageVerification, colorsByStore, lightColors, signupMessage } from './site'
import { NEWPORT_ID, PROVIDENCE_ID, type Store } from './stores'

/**
 * The id of the phone app that is built for development and for tests. Its last part is the key under
 * which the backend knows the app.
 */
export const APP_ID = 'example.pellmora.tarrowfinch'

/** Which stores belong to each app, by the app's key, as in "/store_mobile/#/?app-id=newport". */
const STORE_FILTER_BY_APP: Record<string, (store: Store) => boolean> = {
  tarrowfinch: ({ id }) => id === PROVIDENCE_ID,
  newport: ({ id }) => id === NEWPORT_ID,
  /** An app for all open Tarrow & Finch stores: the shopper chooses one. */
  house: ({ name, onboarding_state }) =>
    name.startsWith('Tarrow & Finch') && onboarding_state === 'active',
}

export function appConfig(appKey: string, allStores: Store[]): AppConfigRecord | undefined {
  const isStoreOfApp = STORE_FILTER_BY_APP[appKey]
  if (!isStoreOfApp) return undefined
  const stores = allStores.filter(isStoreOfApp)
  return {
    app_configs: stores.map((merchant, index) => ({
      app_id: `${appKey}${index + 1}`,
      merchant,
      assets: { logo_path: merchant.assets.campaign_logo_on_light_background.img },
      colors: colorsByStore[merchant.id],
      signup_message: signupMessage,
      ping_stat_id: `example.${appKey}.app${index + 1}`,
    })),
    colors: colorsByStore[stores[0]!.id] ?? lightColors,
    // An app for several stores has no logo: each store has its own.
    assets: stores[1] ? {} : { logo_path: stores[0]?.assets.campaign_logo_on_light_background.img },
    age_verification: ageVerification,
    behavior_config: {
      search: true,
      filter: true,
      profile: true,
      // Despite its name, this setting shows the shopper's store credit in the menu.
      missing_store_credit: true,
      cart: true,
      merchant_logo: true,
      chat: true,
      bottom_menu: true,
      show_check_availability_button: true,
      bottom_menu_config: bottomMenu,
    },
    signup_message: signupMessage,
    apple_sign_in_enabled: true,
    analytics: { google_tracker_ids: [], facebook_pixel_ids: [] },
    external_scripts: [],
  }
}

const bottomMenu: MenuTab[] = [
  ['core', 'Home', 'fa-home'],
  ['profile', 'Profile', 'fa-user'],
  ['messages', 'News', 'fa-bell'],
  ['orderHistory', 'Orders', 'fa-receipt'],
].map(([name = '', title = '', icon = ''], position) => ({
  name,
  title,
  icon,
  show: true,
  active: position === 0,
  divider: false,
  position,
  params: {},
}))
