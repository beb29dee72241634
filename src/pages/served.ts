/**
 * Everything the widget host serves, as plain data: the build makes `dist/` from these tables.
 * Adding a page is adding a row here and its files.
 *
 * Served names are fixed, because merchants' pages and phones out there know them. Scripts end in
 * `.js`, style sheets in `.css`; a page's address has no ending (it is a folder with an index, so
 * that any static file server finds it, with or without a redirect to a trailing slash). Pages
 * therefore name their scripts and sheets by whole addresses, never relative to themselves.
 *
 * Our own pages load scripts and sheets from their build's folder, `builds/…/`: pages are always
 * fresh, while browsers keep what they load for hours, and no page may meet another build's.
 */

import { PAGE_SHEETS, type PageSheet, sheetPath } from '../deployers/base/page-sheets'

/** A script whose modules later scripts of the same page read instead of carrying them again. */
export type Carrier = 'header' | 'library'

export interface ServedScript {
  /** Address on the widget host, without the ending. */
  name: string
  /** Its entry file in src/pages. */
  entry: string
  /** What stands in the page before this script. */
  reads?: readonly Carrier[]
  /** What later scripts read from this one. */
  carries?: Carrier
  /** Page bundles begin with the build's stamp. */
  stamped?: boolean
  /** Other names under which pages and apps out there load it. */
  otherNames?: readonly string[]
}

/** The scripts of pages with screens: what draws these stands before them. */
const SCREENS = { reads: ['header', 'library'], stamped: true } as const

export const SCRIPTS: readonly ServedScript[] = [
  { name: 'pellmora-widget', entry: 'pellmora-widget.ts', otherNames: ['pellmora-widget.min'] },
  {
    name: 'pellmora-widget-bundle',
    entry: 'pellmora-widget-bundle.ts',
    otherNames: ['pellmora-widget-bundle.min'],
  },
  { name: 'pellmora-analytics', entry: 'analytics.ts' },
  { name: 'scripts/widgets/all', entry: 'widgets.ts' },
  { name: 'scripts/widgets/check-store-availability', entry: 'check-store-availability.ts' },
  { name: 'scripts/pellmora-widget-inner', entry: 'widget-inner.ts' },
  { name: 'scripts/pellmora-widget-utils', entry: 'widget-utils.ts' },
  { name: 'scripts/page-loader', entry: 'page-loader.ts', reads: ['header'] },
  { name: 'scripts/page-start', entry: 'page-start.ts', carries: 'header' },
  {
    // The same with more in it, for merchants' pages that draw a shop of their own.
    name: 'scripts/pellmora-widget-header',
    entry: 'widget-header.ts',
    otherNames: ['scripts/pellmora-widget-header.min'],
  },
  {
    name: 'scripts/libraries',
    entry: 'libraries.ts',
    reads: ['header'],
    carries: 'library',
    otherNames: ['scripts/libraries_basic'],
  },
  {
    name: 'scripts/widget_mobile_bundle',
    entry: 'widget-mobile-bundle.ts',
    // These ask one question, and do not wait for what draws a whole shop.
    reads: ['header'],
    stamped: true,
    otherNames: ['scripts/cookie_warning'],
  },
  { ...SCREENS, name: 'scripts/customer_profile', entry: 'customer-profile.ts' },
  { ...SCREENS, name: 'scripts/store_front_bundle', entry: 'store-front-bundle.ts' },
  { ...SCREENS, name: 'scripts/cart', entry: 'cart.ts' },
  { ...SCREENS, name: 'scripts/events', entry: 'events.ts' },
  { ...SCREENS, name: 'scripts/gift_cards', entry: 'gift-cards.ts' },
  { ...SCREENS, name: 'scripts/wine_club', entry: 'wine-club.ts' },
  { ...SCREENS, name: 'scripts/chat', entry: 'chat.ts' },
  { ...SCREENS, name: 'scripts/order_history', entry: 'order-history.ts' },
  { ...SCREENS, name: 'scripts/notifications', entry: 'notifications.ts' },
  { ...SCREENS, name: 'scripts/store_locator_bundle', entry: 'store-locator.ts' },
  { ...SCREENS, name: 'scripts/store_info', entry: 'store-info.ts' },
  { ...SCREENS, name: 'scripts/multi_store_picker', entry: 'multi-store-picker.ts' },
  { ...SCREENS, name: 'scripts/store_mobile_bundle', entry: 'store-mobile-bundle.ts' },
  { name: 'scripts/orvix', entry: 'orvix.ts' },
  { name: 'scripts/widget_elements', entry: 'widget-elements.ts' },
]

export interface ServedSheet {
  name: string
  /** Its file in src/styles. */
  entry: string
  /** Whether its rules reach only what our own views draw, wherever it stands. */
  ownViews?: boolean
  /** Brings colours along, for pages that nobody has told the store's. */
  inColors?: boolean
  /** As with scripts. */
  otherNames?: readonly string[]
}

export const SHEETS: readonly ServedSheet[] = [
  {
    name: 'styles/libraries',
    entry: 'shared.css',
    ownViews: true,
    otherNames: ['styles/libraries_basic'],
  },
  { name: 'styles/widget_mobile', entry: 'widget-mobile.css', ownViews: true },
  { name: 'styles/gates', entry: 'gates.css', ownViews: true },
  { name: 'styles/cart', entry: 'cart.css', ownViews: true },
  { name: 'styles/customer_profile', entry: 'customer-profile.css', ownViews: true },
  { name: 'styles/store_front', entry: 'store-front.css', ownViews: true },
  { name: 'styles/events', entry: 'events.css', ownViews: true },
  { name: 'styles/gift_cards', entry: 'gift-cards.css', ownViews: true },
  { name: 'styles/wine_club', entry: 'wine-club.css', ownViews: true },
  { name: 'styles/club_screens', entry: 'club-screens.css', ownViews: true },
  { name: 'styles/chat', entry: 'chat.css', ownViews: true },
  { name: 'styles/order_history', entry: 'order-history.css', ownViews: true },
  { name: 'styles/notifications', entry: 'notifications.css', ownViews: true },
  { name: 'styles/store_locator', entry: 'store-locator.css', ownViews: true },
  { name: 'styles/store_info', entry: 'store-info.css', ownViews: true },
  { name: 'styles/multi_store_picker', entry: 'multi-store-picker.css', ownViews: true },
  { name: 'styles/store_mobile', entry: 'store-mobile.css', ownViews: true },
  { name: 'styles/store_mobile_further', entry: 'store-mobile-further.css', ownViews: true },
  { name: 'styles/store_mobile_shopper', entry: 'store-mobile-shopper.css', ownViews: true },
  { name: 'styles/store_mobile_stores', entry: 'store-mobile-stores.css', ownViews: true },
  // On merchants' own pages:
  { name: 'styles/widget_elements', entry: 'widget-elements.css', ownViews: true, inColors: true },
  { name: 'styles/checkout_elements', entry: 'checkout-elements.css', ownViews: true },
  { name: 'styles/store_availability', entry: 'store-availability.css', ownViews: true },
  { name: 'styles/store_picker', entry: 'store-picker.css', ownViews: true },
  { name: 'styles/title_face', entry: 'title-face.css' },
  { name: 'styles/widget_loader', entry: 'widget-loader.css' },
  { name: 'styles/animations', entry: 'animations.css' },
  { name: 'styles/manifests/age_check/age_check', entry: 'age-check.css' },
  { name: 'styles/manifests/default/buy_button', entry: 'buy-button.css' },
  { name: 'styles/manifests/default/container', entry: 'container.css' },
  ...(Object.keys(PAGE_SHEETS) as PageSheet[]).map(sheet => ({
    name: sheetPath(sheet),
    entry: PAGE_SHEETS[sheet],
  })),
]

export interface ServedPage {
  /** The page's address on the widget host. */
  name: string
  /** Page scripts find out by the body's id on which page they run. */
  bodyId?: string
  title?: string
  /** Scripts loaded by the document itself, in this order, at the end of its head. */
  head: readonly string[]
  /** These stand in the document: one wait less for a page on which all others wait. */
  hasInlineHead?: boolean
  sheets?: readonly string[]
  /** Scripts that the page loader brings in, in this order, before it starts the page. */
  loads?: readonly string[]
  /** Shows that it is coming, until its script has something to show. */
  hasLoader?: boolean
  /** What its document asks for before any script has come: files that the frames beside it need first. */
  preloadedFiles?: readonly string[]
  /** Has the backend's host at once for its first question. Most frames ask through the SDK frame. */
  asksBackend?: boolean
  /** The phone app's page: it fills the whole phone, and loads only from hosts that the build knows. */
  isApp?: boolean
  /** Stands in a merchant's page itself, whose widget brings in what it names. */
  isInline?: boolean
}

/** Pages that a merchant's page shows in frames. */
const WIDGET_MOBILE = {
  head: ['scripts/page-start'],
  sheets: ['styles/widget_mobile'],
  loads: ['scripts/widget_mobile_bundle'],
} as const

/** Pages of a store's catalogue, whose products are elements. */
const STORE_FRONT = {
  ...WIDGET_MOBILE,
  sheets: ['styles/store_front'],
  loads: ['scripts/libraries', 'scripts/store_front_bundle'],
} as const

const pages = [
  {
    name: 'widget_iframe',
    asksBackend: true,
    head: ['scripts/pellmora-widget-inner'],
    hasInlineHead: true,
    preloadedFiles: [
      'scripts/page-start.js',
      'styles/store_front.css',
      'scripts/libraries.js',
      'scripts/store_front_bundle.js',
      'scripts/widget_mobile_bundle.js',
    ],
  },
  {
    ...WIDGET_MOBILE,
    name: 'age_verification',
    bodyId: 'pellmora-age-verification',
    title: 'Age verification',
    sheets: ['styles/gates'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'cookie_warning',
    bodyId: 'pellmora-cookie-warning',
    title: 'Cookies',
    sheets: ['styles/gates'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'widget_mobile',
    bodyId: 'starter',
    title: 'Your cart',
    sheets: ['styles/cart'],
    loads: ['scripts/libraries', 'scripts/cart'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'customer_profile',
    bodyId: 'pellmora-customer-profile',
    title: 'Your account',
    sheets: ['styles/customer_profile'],
    loads: ['scripts/libraries', 'scripts/customer_profile'],
  },
  {
    ...STORE_FRONT,
    name: 'store_front',
    bodyId: 'pellmora-store-front',
    title: 'Shop',
    hasLoader: true,
  },
  {
    ...STORE_FRONT,
    name: 'store_front_inline',
    bodyId: 'pellmora-store-front',
    hasLoader: true,
    isInline: true,
  },
  {
    ...WIDGET_MOBILE,
    name: 'events',
    bodyId: 'pellmora-events',
    title: 'Events',
    sheets: ['styles/events'],
    loads: ['scripts/libraries', 'scripts/events'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'gift_cards',
    bodyId: 'pellmora-gift-cards',
    title: 'Gift cards',
    sheets: ['styles/gift_cards'],
    loads: ['scripts/libraries', 'scripts/gift_cards'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'wine_club',
    bodyId: 'pellmora-wine-club',
    title: 'Wine clubs',
    sheets: ['styles/wine_club'],
    loads: ['scripts/libraries', 'scripts/wine_club'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'chat',
    bodyId: 'pellmora-chat',
    title: 'Chat',
    sheets: ['styles/chat'],
    loads: ['scripts/libraries', 'scripts/chat'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'order_history',
    bodyId: 'pellmora-order-history',
    title: 'Past orders',
    sheets: ['styles/order_history'],
    loads: ['scripts/libraries', 'scripts/order_history'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'notifications',
    bodyId: 'pellmora-notifications',
    title: 'Notifications',
    sheets: ['styles/notifications'],
    loads: ['scripts/libraries', 'scripts/notifications'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'store_locator',
    bodyId: 'pellmora-store-locator',
    title: 'Find a store',
    sheets: ['styles/store_locator'],
    loads: ['scripts/libraries', 'scripts/store_locator_bundle'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'store_info',
    bodyId: 'pellmora-store-info',
    title: 'Store Info',
    sheets: ['styles/store_info'],
    loads: ['scripts/libraries', 'scripts/store_info'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'multi_store_picker',
    bodyId: 'pellmora-multi-store-picker',
    title: 'Select Store',
    sheets: ['styles/multi_store_picker'],
    loads: ['scripts/libraries', 'scripts/multi_store_picker'],
  },
  {
    ...WIDGET_MOBILE,
    name: 'store_mobile',
    bodyId: 'mobile_client',
    asksBackend: true,
    isApp: true,
    title: 'Shop',
    sheets: ['styles/store_mobile'],
    loads: ['scripts/libraries', 'scripts/store_mobile_bundle'],
  },
  { ...STORE_FRONT, name: 'product_card', bodyId: 'pellmora-product-card', title: 'Product' },
  { ...STORE_FRONT, name: 'containers', bodyId: 'pellmora-containers', title: 'Shop' },
] as const satisfies readonly ServedPage[]

export const PAGES: readonly ServedPage[] = pages

/** The bodies of a bundle's pages: no page is served without its controller in the bundle. */
export type BodyIdsOf<Bundle extends string> = BodyIdIn<(typeof pages)[number], Bundle>

type BodyIdIn<Page, Bundle> = Page extends { loads: readonly (infer Script)[]; bodyId: infer Id }
  ? Bundle extends Script
    ? Id
    : never
  : never
