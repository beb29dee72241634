import type { AppConfigRecord, MenuTab } from '../../../src/client/records/app-config'
import { ageVerification, colors, signupMessage, wine } from './site'
import { NEWPORT, PROVIDENCE, type Store } from './stores'

/** The app that this world's build makes. What stands behind the last dot names it to the backend. */
export const APP_ID = 'example.pellmora.tarrowfinch'

/** Any of them runs in a browser: "/store_mobile/#/?app-id=newport". */
const STORES_OF_APP: Record<string, (store: Store) => boolean> = {
  tarrowfinch: ({ id }) => id === PROVIDENCE,
  newport: ({ id }) => id === NEWPORT,
  /** The app of all shops of the house, where a shopper chooses one. */
  house: ({ name, onboarding_state }) =>
    name.startsWith('Tarrow & Finch') && onboarding_state === 'active',
}

export function appConfig(bundleKey: string, all: Store[]): AppConfigRecord | undefined {
  const isItsOwn = STORES_OF_APP[bundleKey]
  if (!isItsOwn) return undefined
  const stores = all.filter(isItsOwn)
  return {
    app_configs: stores.map((merchant, place) => ({
      app_id: `${bundleKey}${place + 1}`,
      merchant,
      assets: { logo_path: merchant.assets.campaign_logo_on_light_background.img },
      colors: colors[merchant.id],
      signup_message: signupMessage,
      ping_stat_id: `example.${bundleKey}.app${place + 1}`,
    })),
    colors: colors[stores[0]!.id] ?? wine,
    // Each store has a sign of its own; what they have in common is the name.
    assets: stores[1] ? {} : { logo_path: stores[0]?.assets.campaign_logo_on_light_background.img },
    age_verification: ageVerification,
    behavior_config: {
      search: true,
      filter: true,
      profile: true,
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
