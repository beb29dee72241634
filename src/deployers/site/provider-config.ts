import { convertColorScheme } from '../../bridge/colors/color-keys'
import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { isGoogleBot } from '../../bridge/page/browser'
import { errorLog } from '../../bridge/page/log'
import type { MerchantRecord } from '../../client/records/merchant'
import type { AgeVerification, WebConfig } from '../../client/records/site-config'

/**
 * The configuration that a merchant's page gives to a deployer, the class that places a part of the shop.
 * Some deployers read further fields.
 *
 * With a web id, the backend knows the site's colours and settings. Without one, the page gives them here, and
 * the rest has defaults.
 */
export interface DeployerConfig {
  /** The id of the site's configuration at the backend. */
  webId?: string
  /** Another spelling of `webId`. */
  web_id?: string
  /** The id of one of the site's stores. By default it is the first store. */
  merchantId?: string
  /** The page with the site's store front. */
  storeFrontUrl?: string

  colorScheme?: Partial<ColorSchemeMap>
  /** Whether our elements grow with their content. Otherwise the content scrolls. */
  enableDynamicHeight?: boolean
  /** Whether the store front is a part of the merchant's page, without a frame. */
  enableInlineStoreFront?: boolean
  /** Whether links to the store's policies show below the products. */
  showPolicies?: boolean
  enableChat?: boolean
  /**
   * Whether shoppers can write e-mails or chat in the chat's panel. If the page sets neither, they can chat.
   */
  allow_email_contact?: boolean
  allow_chat_contact?: boolean
  showCheckAvailabilityButton?: boolean
  showSubscribeToBackToStock?: boolean
  /** Whether each button of the side menu shows, by the button's name. */
  sideMenu?: { buttons?: Record<string, boolean> }
  analytics?: Trackers

  [field: string]: unknown
}

interface Trackers {
  enable?: boolean
  google_tracker_ids?: string[]
  facebook_pixel_ids?: string[]
}

/** A button of the side menu, which opens the panel of the same name. */
export interface SideButton {
  /** The name of the panel, like "cart" or "giftCards". */
  name: string
  show?: boolean
  /** The button's place in the menu: 0 for the first. */
  position?: number
}

/**
 * The complete configuration of a page with a part of the shop. With a web id, most of it comes from the
 * backend, and otherwise all of it from the page.
 */
export interface ProviderConfig {
  merchantId?: string
  webId?: string
  currentMerchant?: MerchantRecord
  merchantConfigs?: WebConfig['merchant_configs']
  merchantIds?: string[]
  colorScheme?: ColorSchemeMap
  enableDynamicHeight?: boolean
  enableInlineStoreFront?: boolean
  // Whether shoppers go to the site's own checkout page to join a wine club, or to buy a gift card or
  // tickets.
  enableWineClubCheckoutRedirection?: boolean
  enableGiftCardCheckoutRedirection?: boolean
  enableEventCheckoutRedirection?: boolean
  showPolicies?: boolean
  signupMessage?: string
  storeFrontUrl?: string
  ageVerification?: AgeVerification
  enableChat?: boolean
  allow_email_contact?: boolean
  allow_chat_contact?: boolean
  showTopMenu?: boolean
  showSearchBox?: boolean
  showCheckAvailabilityButton?: boolean
  showSubscribeToBackToStock?: boolean
  sideMenu?: { buttons?: SideButton[] }
  analytics?: Trackers
}

/**
 * The configuration of a page with a web id, from the backend's settings for the site. Google's crawler gets
 * the shop as a part of the page, because it may not count a frame's content as the page's.
 */
export function configFromBackend(
  site: WebConfig | undefined,
  page: DeployerConfig,
  isCrawler = isGoogleBot(),
): ProviderConfig {
  const { merchant_configs: configs, behavior_config: behavior } = site ?? {}
  // `merchant_configs` can still have the colours of a store that has closed, but no record of the store.
  const stores = configs?.filter(({ merchant }) => merchant?.id)
  const merchantId = page.merchantId || stores?.[0]?.merchant.id
  if (!site || !stores || !behavior || !merchantId)
    throw new Error(`The site ${page.webId} has no configuration.`)
  const store = stores.find(({ merchant }) => merchant.id === merchantId)
  if (!store && !site.merchant_ids?.includes(merchantId))
    errorLog(`The site ${site.web_id} has no store "${merchantId}".`)
  return {
    merchantId,
    webId: site.web_id,
    currentMerchant: store?.merchant,
    merchantConfigs: stores,
    merchantIds: site.merchant_ids,
    colorScheme: withDefaultColors(convertColorScheme(store?.colors)),
    enableDynamicHeight: behavior.dynamic_height,
    enableInlineStoreFront: isCrawler || behavior.inline_store_front,
    enableWineClubCheckoutRedirection: behavior.enable_wine_club_checkout_redirection,
    enableGiftCardCheckoutRedirection: behavior.enable_gift_card_checkout_redirection,
    enableEventCheckoutRedirection: behavior.enable_event_checkout_redirection,
    showPolicies: behavior.show_policies,
    signupMessage: store?.signup_message,
    storeFrontUrl: page.storeFrontUrl,
    ageVerification: site.age_verification,
    enableChat: behavior.chat,
    allow_email_contact: behavior.allow_email_contact,
    allow_chat_contact: behavior.allow_chat_contact,
    showTopMenu: behavior.show_top_menu,
    showSearchBox: behavior.show_search_box,
    showCheckAvailabilityButton: behavior.show_check_availability_button,
    showSubscribeToBackToStock: behavior.show_subscribe_to_back_to_stock,
    sideMenu: { buttons: behavior.side_buttons },
    analytics: site.analytics,
  }
}

/** The configuration of a page without a web id, which sets everything itself. */
export function configFromPage(
  page: DeployerConfig,
  sideButtons: SideButton[],
  isCrawler = isGoogleBot(),
): ProviderConfig {
  return {
    merchantId: page.merchantId,
    colorScheme: withDefaultColors(page.colorScheme),
    enableDynamicHeight: page.enableDynamicHeight ?? false,
    enableInlineStoreFront: page.enableInlineStoreFront ?? isCrawler,
    showPolicies: page.showPolicies ?? true,
    storeFrontUrl: page.storeFrontUrl,
    ageVerification: { enable: false },
    enableChat: page.enableChat,
    allow_email_contact: page.allow_email_contact,
    allow_chat_contact: page.allow_chat_contact,
    showTopMenu: true,
    showSearchBox: true,
    showCheckAvailabilityButton: page.showCheckAvailabilityButton ?? false,
    showSubscribeToBackToStock: page.showSubscribeToBackToStock ?? false,
    sideMenu: { buttons: sideButtons },
    analytics: page.analytics ?? { enable: false },
  }
}

/**
 * Adds a default for each colour that the store hasn't set. Without defaults, a page that changes to another
 * store would keep some colours of the first store.
 */
export function withDefaultColors(colors?: Partial<ColorSchemeMap>): ColorSchemeMap | undefined {
  return colors && { ...DEFAULT_COLORS, ...colors }
}

const REPORTED_KEYS = ['webId', 'web_id', 'merchantId', 'merchantIds', 'colorScheme', 'sideMenu']

/**
 * The part of a configuration that usage statistics receive: ids, colours and switches. Other values may be
 * secret keys of the merchant.
 */
export function configForStatistics(config: object): object {
  const reported = Object.entries(config).filter(
    ([key, value]) => typeof value === 'boolean' || REPORTED_KEYS.includes(key),
  )
  return Object.fromEntries(reported)
}
