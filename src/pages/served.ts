/**
 * The tables of all pages, scripts and style sheets that our server has for merchants' sites and for the
 * phone app. The build makes `dist/` from them: a new page needs a row here, and its files.
 *
 * Don't change the names in these tables: merchants' pages and installed phone apps load files by them.
 */

import {
  STYLE_SHEETS,
  type StyleSheetName,
  stylePathWithoutExtension,
} from '../deployers/base/style-sheets'

/** The two scripts with the modules that many pages need, so that no page loads these modules twice. */
export type SharedScript = 'scripts/page-start' | 'scripts/libraries'

export interface ServedScript {
  /** The address on our server, without the ending. */
  name: string
  /** The file in src/pages with which the script begins. */
  entry: string
  /** The scripts that run on the page before this script, and share their modules with it. */
  usesModulesOf?: readonly SharedScript[]
  /** Whether the script begins with a comment that names the build's version and time. */
  hasBuildComment?: boolean
  /** Older names, under which merchants' pages and installed apps load the same script. */
  otherNames?: readonly string[]
}

/** Settings for the scripts of all visible pages, except the age check and the cookie notice. */
const PAGE_SCRIPT_SETTINGS = {
  usesModulesOf: ['scripts/page-start', 'scripts/libraries'],
  hasBuildComment: true,
} as const

export const SCRIPTS: readonly ServedScript[] = [
  { name: 'pellmora-widget', entry: 'pellmora-widget.ts', otherNames: ['pellmora-widget.min'] },
  {
    name: 'pellmora-widget-bundle',
    entry: 'pellmora-widget-bundle.ts',
    otherNames: ['pellmora-widget-bundle.min'],
  },
  { name: 'scripts/copied-loader', entry: 'copied-loader.ts' },
  { name: 'pellmora-analytics', entry: 'analytics.ts' },
  { name: 'scripts/widgets/all', entry: 'widgets.ts' },
  { name: 'scripts/widgets/check-store-availability', entry: 'check-store-availability.ts' },
  { name: 'scripts/pellmora-widget-inner', entry: 'widget-inner.ts' },
  { name: 'scripts/pellmora-widget-utils', entry: 'widget-utils.ts' },
  { name: 'scripts/page-loader', entry: 'page-loader.ts', usesModulesOf: ['scripts/page-start'] },
  { name: 'scripts/page-start', entry: 'page-start.ts' },
  {
    // For merchants who write their own shop, and use only our backend client and our models.
    name: 'scripts/pellmora-widget-header',
    entry: 'widget-header.ts',
    otherNames: ['scripts/pellmora-widget-header.min'],
  },
  {
    name: 'scripts/libraries',
    entry: 'libraries.ts',
    usesModulesOf: ['scripts/page-start'],
    otherNames: ['scripts/libraries_basic'],
  },
  {
    name: 'scripts/widget_mobile_bundle',
    entry: 'widget-mobile-bundle.ts',
    // For the age check and the cookie notice. These small pages don't need `scripts/libraries`.
    usesModulesOf: ['scripts/page-start'],
    hasBuildComment: true,
    otherNames: ['scripts/cookie_warning'],
  },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/customer_profile', entry: 'customer-profile.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/store_front_bundle', entry: 'store-front-bundle.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/cart', entry: 'cart.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/events', entry: 'events.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/gift_cards', entry: 'gift-cards.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/wine_club', entry: 'wine-club.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/chat', entry: 'chat.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/order_history', entry: 'order-history.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/notifications', entry: 'notifications.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/store_locator_bundle', entry: 'store-locator.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/store_info', entry: 'store-info.ts' },
  { ...PAGE_SCRIPT_SETTINGS, name: 'scripts/multi_store_picker', entry: 'multi-store-picker.ts' },
  {
    ...PAGE_SCRIPT_SETTINGS,
    name: 'scripts/store_mobile_bundle',
    entry: 'store-mobile-bundle.ts',
  },
  { name: 'scripts/orvix', entry: 'orvix.ts' },
  { name: 'scripts/widget_elements', entry: 'widget-elements.ts' },
]

export interface ServedSheet {
  name: string
  /** The name of the sheet's source in `src/styles/`. */
  entry: string
  /** Whether the build limits the rules to our own views, so that they don't change the merchant's page. */
  isScoped?: boolean
  /** Whether the build adds our default colours, for pages that don't set the store's colours. */
  hasDefaultColors?: boolean
  /** Older names, under which merchants' pages load the same style sheet. */
  otherNames?: readonly string[]
}

export const SHEETS: readonly ServedSheet[] = [
  {
    name: 'styles/libraries',
    entry: 'shared.css',
    isScoped: true,
    otherNames: ['styles/libraries_basic'],
  },
  { name: 'styles/widget_mobile', entry: 'widget-mobile.css', isScoped: true },
  { name: 'styles/gates', entry: 'gates.css', isScoped: true },
  { name: 'styles/cart', entry: 'cart.css', isScoped: true },
  { name: 'styles/customer_profile', entry: 'customer-profile.css', isScoped: true },
  { name: 'styles/store_front', entry: 'store-front.css', isScoped: true },
  { name: 'styles/events', entry: 'events.css', isScoped: true },
  { name: 'styles/gift_cards', entry: 'gift-cards.css', isScoped: true },
  { name: 'styles/wine_club', entry: 'wine-club.css', isScoped: true },
  { name: 'styles/club_screens', entry: 'club-screens.css', isScoped: true },
  { name: 'styles/chat', entry: 'chat.css', isScoped: true },
  { name: 'styles/order_history', entry: 'order-history.css', isScoped: true },
  { name: 'styles/notifications', entry: 'notifications.css', isScoped: true },
  { name: 'styles/store_locator', entry: 'store-locator.css', isScoped: true },
  { name: 'styles/store_info', entry: 'store-info.css', isScoped: true },
  { name: 'styles/multi_store_picker', entry: 'multi-store-picker.css', isScoped: true },
  { name: 'styles/store_mobile', entry: 'store-mobile.css', isScoped: true },
  { name: 'styles/store_mobile_further', entry: 'store-mobile-further.css', isScoped: true },
  { name: 'styles/store_mobile_order', entry: 'store-mobile-order.css', isScoped: true },
  { name: 'styles/store_mobile_shopper', entry: 'store-mobile-shopper.css', isScoped: true },
  { name: 'styles/store_mobile_stores', entry: 'store-mobile-stores.css', isScoped: true },
  { name: 'styles/store_notification', entry: 'store-notification.css', isScoped: true },
  // Most of the following style sheets are for merchants' pages.
  {
    name: 'styles/widget_elements',
    entry: 'widget-elements.css',
    isScoped: true,
    hasDefaultColors: true,
  },
  { name: 'styles/checkout_elements', entry: 'checkout-elements.css', isScoped: true },
  { name: 'styles/store_availability', entry: 'store-availability.css', isScoped: true },
  { name: 'styles/store_picker', entry: 'store-picker.css', isScoped: true },
  { name: 'styles/title_face', entry: 'title-face.css' },
  { name: 'styles/widget_loader', entry: 'widget-loader.css' },
  { name: 'styles/animations', entry: 'animations.css' },
  { name: 'styles/manifests/age_check/age_check', entry: 'age-check.css' },
  { name: 'styles/manifests/default/buy_button', entry: 'buy-button.css' },
  { name: 'styles/manifests/default/container', entry: 'container.css' },
  ...(Object.keys(STYLE_SHEETS) as StyleSheetName[]).map(sheet => ({
    name: stylePathWithoutExtension(sheet),
    entry: STYLE_SHEETS[sheet],
  })),
]

export interface ServedPage {
  /** The page's address on our server. */
  name: string
  /** The id of the page's body, by which scripts know on which page they run. */
  bodyId?: string
  title?: string
  /** The scripts in the document's head, in this order. */
  headScripts: readonly string[]
  /**
   * Whether the document contains the code of its `headScripts`. This saves a request in the SDK frame, the
   * hidden frame for which all other frames of a merchant's page wait.
   */
  hasInlineHeadScripts?: boolean
  sheets?: readonly string[]
  /** The scripts that `src/pages/page-loader.ts` runs, in this order, when the document's body exists. */
  bodyScripts?: readonly string[]
  /** Whether the page shows a spinner until its script draws something. */
  hasSpinner?: boolean
  /** Files that the hidden SDK frame requests first, because our other frames on the page get them from it. */
  preloadedFiles?: readonly string[]
  /**
   * Files that the SDK frame requests when another window first asks it for something, one group after the
   * other. On a slow line they would delay the shop's page and the site's configuration.
   */
  laterPreloadedFiles?: readonly (readonly string[])[]
  /**
   * Whether the browser connects to the backend before any script runs. Most pages don't need this, because
   * another page, the hidden SDK frame, sends their requests.
   */
  preconnectsToBackend?: boolean
  /** Whether the fraud-screening service's script runs on the page, because shoppers pay there. */
  screensForFraud?: boolean
  /** Set for the phone app's page. It fills the whole screen, and only loads scripts from known hosts. */
  isApp?: boolean
  /** Set for markup that a widget puts into the merchant's page, without a frame. */
  isWithoutFrame?: boolean
}

/** Defaults for our pages. Each page replaces the style sheet, and most replace `bodyScripts`. */
const FRAME_PAGE = {
  headScripts: ['scripts/page-start'],
  sheets: ['styles/widget_mobile'],
  bodyScripts: ['scripts/widget_mobile_bundle'],
} as const

/** The scripts and the style sheet of the pages for a store's catalogue, except the phone app. */
const CATALOGUE_PAGE = {
  ...FRAME_PAGE,
  sheets: ['styles/store_front'],
  bodyScripts: ['scripts/libraries', 'scripts/store_front_bundle'],
} as const

/** Has no type annotation, so that the type `BodyIdsOf` knows each page's id. Other code uses `PAGES`. */
const PAGES_WITH_EXACT_TYPES = [
  {
    name: 'widget_iframe', // the SDK frame, a hidden frame on each merchant's page
    preconnectsToBackend: true,
    headScripts: ['scripts/pellmora-widget-inner'],
    hasInlineHeadScripts: true,
    preloadedFiles: ['scripts/page-start.js', 'styles/store_front.css'],
    laterPreloadedFiles: [
      ['scripts/libraries.js', 'scripts/store_front_bundle.js'],
      ['scripts/widget_mobile_bundle.js'],
    ],
  },
  {
    ...FRAME_PAGE,
    name: 'age_verification',
    bodyId: 'pellmora-age-verification',
    title: 'Age verification',
    sheets: ['styles/gates'],
  },
  {
    ...FRAME_PAGE,
    name: 'cookie_warning',
    bodyId: 'pellmora-cookie-warning',
    title: 'Cookies',
    sheets: ['styles/gates'],
  },
  {
    ...FRAME_PAGE,
    name: 'widget_mobile',
    bodyId: 'starter',
    title: 'Your cart',
    sheets: ['styles/cart'],
    bodyScripts: ['scripts/libraries', 'scripts/cart'],
    screensForFraud: true,
  },
  {
    ...FRAME_PAGE,
    name: 'customer_profile',
    bodyId: 'pellmora-customer-profile',
    title: 'Your account',
    sheets: ['styles/customer_profile'],
    bodyScripts: ['scripts/libraries', 'scripts/customer_profile'],
  },
  {
    ...CATALOGUE_PAGE,
    name: 'store_front',
    bodyId: 'pellmora-store-front',
    title: 'Shop',
    hasSpinner: true,
  },
  {
    ...CATALOGUE_PAGE,
    name: 'store_front_inline',
    bodyId: 'pellmora-store-front',
    hasSpinner: true,
    isWithoutFrame: true,
  },
  {
    ...FRAME_PAGE,
    name: 'events',
    bodyId: 'pellmora-events',
    title: 'Events',
    sheets: ['styles/events'],
    bodyScripts: ['scripts/libraries', 'scripts/events'],
  },
  {
    ...FRAME_PAGE,
    name: 'gift_cards',
    bodyId: 'pellmora-gift-cards',
    title: 'Gift cards',
    sheets: ['styles/gift_cards'],
    bodyScripts: ['scripts/libraries', 'scripts/gift_cards'],
  },
  {
    ...FRAME_PAGE,
    name: 'wine_club',
    bodyId: 'pellmora-wine-club',
    title: 'Wine clubs',
    sheets: ['styles/wine_club'],
    bodyScripts: ['scripts/libraries', 'scripts/wine_club'],
  },
  {
    ...FRAME_PAGE,
    name: 'chat',
    bodyId: 'pellmora-chat',
    title: 'Chat',
    sheets: ['styles/chat'],
    bodyScripts: ['scripts/libraries', 'scripts/chat'],
  },
  {
    ...FRAME_PAGE,
    name: 'order_history',
    bodyId: 'pellmora-order-history',
    title: 'Past orders',
    sheets: ['styles/order_history'],
    bodyScripts: ['scripts/libraries', 'scripts/order_history'],
  },
  {
    ...FRAME_PAGE,
    name: 'notifications',
    bodyId: 'pellmora-notifications',
    title: 'Notifications',
    sheets: ['styles/notifications'],
    bodyScripts: ['scripts/libraries', 'scripts/notifications'],
  },
  {
    ...FRAME_PAGE,
    name: 'store_locator',
    bodyId: 'pellmora-store-locator',
    title: 'Find a store',
    sheets: ['styles/store_locator'],
    bodyScripts: ['scripts/libraries', 'scripts/store_locator_bundle'],
  },
  {
    ...FRAME_PAGE,
    name: 'store_info',
    bodyId: 'pellmora-store-info',
    title: 'Store Info',
    sheets: ['styles/store_info'],
    bodyScripts: ['scripts/libraries', 'scripts/store_info'],
  },
  {
    ...FRAME_PAGE,
    name: 'multi_store_picker',
    bodyId: 'pellmora-multi-store-picker',
    title: 'Select Store',
    sheets: ['styles/multi_store_picker'],
    bodyScripts: ['scripts/libraries', 'scripts/multi_store_picker'],
  },
  {
    ...FRAME_PAGE,
    name: 'store_mobile',
    bodyId: 'mobile_client',
    preconnectsToBackend: true,
    isApp: true,
    title: 'Shop',
    sheets: ['styles/store_mobile'],
    bodyScripts: ['scripts/libraries', 'scripts/store_mobile_bundle'],
  },
  { ...CATALOGUE_PAGE, name: 'product_card', bodyId: 'pellmora-product-card', title: 'Product' },
  { ...CATALOGUE_PAGE, name: 'containers', bodyId: 'pellmora-containers', title: 'Shop' },
] as const satisfies readonly ServedPage[]

export const PAGES: readonly ServedPage[] = PAGES_WITH_EXACT_TYPES

/**
 * The body ids of all pages that run this script. The script's file lists the controllers for each id, and
 * the compiler reports a missing id.
 */
export type BodyIdsOf<Script extends string> = BodyIdIfPageRuns<
  (typeof PAGES_WITH_EXACT_TYPES)[number],
  Script
>

type BodyIdIfPageRuns<Page, Script> = Page extends {
  bodyScripts: readonly (infer PageScript)[]
  bodyId: infer Id
}
  ? Script extends PageScript
    ? Id
    : never
  : never
