import type { WebConfig } from '../../../src/client/records/site-config'
import { NEWPORT_ID, PROVIDENCE_ID, type Store } from './stores'

/** The web ids of three sites for the same two stores. The sites have different settings. */
const SELF_HOSTED_SITE = 'tarrow-finch'
const PLATFORM_HOSTED_SITE = 'tarrow-finch-hosted'
const SITE_WITH_INLINE_SHOP = 'tarrow-finch-inline'

/** Which stores belong to each site. In this backend, a site's web id is also its API key. */
export const STORE_FILTER_BY_SITE: Record<string, (store: Store) => boolean> = {
  [SELF_HOSTED_SITE]: ({ id }) => id === PROVIDENCE_ID || id === NEWPORT_ID,
  /** A site that we host for the merchant, with a checkout page for tickets, gift cards and clubs. */
  [PLATFORM_HOSTED_SITE]: ({ id }) => id === PROVIDENCE_ID || id === NEWPORT_ID,
  /** A site that shows the shop without a frame, as a part of its own page. */
  [SITE_WITH_INLINE_SHOP]: ({ id }) => id === PROVIDENCE_ID || id === NEWPORT_ID,
  /** A site for all Tarrow & Finch stores, also for one that isn't open yet. */
  'tarrow-finch-stores': ({ name }) => name.startsWith('Tarrow & Finch'),
  /** The site of a wine maker. It shows every store that may sell its bottles. */
  'cascina-vellorotta': () => true,
}

/** The colours of the store in Providence, and of sites for several stores. */
export const lightColors = {
  main_color: '#7a1f3d',
  /** Some buttons have this colour in place of `main_color`. */
  alt_color: '#2f4a3c',
  background_color: '#ffffff',
  /** The background of headers. */
  alt_header: '#ffffff',
  /** The text on a badge that shows a discount. */
  discount_banner_alt: '#ffffff',
  /** The merchant's name. */
  merch_name_color: '#2b1a20',
  /** Less important texts, despite this name. */
  alt_back_color: '#6f6468',
}

/** The colours of the store in Newport. */
const darkColors = {
  ...lightColors,
  main_color: '#f2c14e',
  alt_color: '#f2c14e',
  background_color: '#1b3038',
  alt_header: '#14242b',
  merch_name_color: '#f2c14e',
  alt_back_color: '#9fb4bb',
}

export const colorsByStore: Record<string, typeof lightColors> = {
  [PROVIDENCE_ID]: lightColors,
  [NEWPORT_ID]: darkColors,
}

export const signupMessage =
  '<p>Ten percent off your first order with the code <b>WELCOME10</b>.</p>'

export const ageVerification = {
  enable: true,
  header: 'Are you over 21?',
  description: 'We sell wine, beer and spirits to adults only.',
  redirect_link: 'https://tarrowfinch.example/lemonade',
}

export function webConfig(stores: Store[], web_id = SELF_HOSTED_SITE): WebConfig {
  return {
    web_id,
    colors: lightColors,
    merchant_ids: stores.map(({ id }) => id),
    merchant_configs: stores.map(merchant => ({
      merchant,
      colors: colorsByStore[merchant.id],
      signup_message: signupMessage,
    })),
    behavior_config: {
      inline_store_front: web_id === SITE_WITH_INLINE_SHOP,
      dynamic_height: true,
      enable_wine_club_checkout_redirection: web_id === PLATFORM_HOSTED_SITE,
      enable_gift_card_checkout_redirection: web_id === PLATFORM_HOSTED_SITE,
      enable_event_checkout_redirection: web_id === PLATFORM_HOSTED_SITE,
      show_policies: true,
      chat: true,
      allow_email_contact: true,
      allow_chat_contact: true,
      show_top_menu: true,
      show_search_box: true,
      show_check_availability_button: true,
      show_subscribe_to_back_to_stock: true,
      side_buttons: [
        'cart',
        'customerProfile',
        'orderHistory',
        'events',
        'wineClub',
        'notifications',
        'giftCards',
      ].map(name => ({ name, show: true })),
    },
    age_verification: ageVerification,
    analytics: { google_tracker_ids: ['G-TARROW'], facebook_pixel_ids: ['P-TARROW'] },
  }
}
