import type { WebConfig } from '../../../src/client/records/site-config'
import { NEWPORT, PROVIDENCE, type Store } from './stores'

/** How pages name themselves to this backend. */
const WEB_ID = 'tarrow-finch'
const HOSTED = 'tarrow-finch-hosted'
const INLINE = 'tarrow-finch-inline'

/** Which stores a site is about, by its web id, which is its key as well. */
export const STORES_OF_SITE: Record<string, (store: Store) => boolean> = {
  [WEB_ID]: ({ id }) => id === PROVIDENCE || id === NEWPORT,
  /** The same stores on a site that the platform hosts, with a page where everything is paid. */
  [HOSTED]: ({ id }) => id === PROVIDENCE || id === NEWPORT,
  /** The same again, with the shop as a part of the page. */
  [INLINE]: ({ id }) => id === PROVIDENCE || id === NEWPORT,
  /** One page for all shops of the house, also the one that opens soon. */
  'tarrow-finch-stores': ({ name }) => name.startsWith('Tarrow & Finch'),
  /** A wine maker's own site, which leads to whoever sells its bottles. */
  'cascina-vellorotta': () => true,
}

export const wine = {
  main_color: '#7a1f3d',
  alt_color: '#2f4a3c',
  background_color: '#ffffff',
  alt_header: '#ffffff',
  discount_banner_alt: '#ffffff',
  merch_name_color: '#2b1a20',
  alt_back_color: '#6f6468',
}

/** Newport likes it dark. */
const harbour = {
  ...wine,
  main_color: '#f2c14e',
  alt_color: '#f2c14e',
  background_color: '#1b3038',
  alt_header: '#14242b',
  merch_name_color: '#f2c14e',
  alt_back_color: '#9fb4bb',
}

export const colors: Record<string, typeof wine> = { [PROVIDENCE]: wine, [NEWPORT]: harbour }

export const signupMessage =
  '<p>Ten percent off your first order with the code <b>WELCOME10</b>.</p>'

export const ageVerification = {
  enable: true,
  header: 'Are you over 21?',
  description: 'We sell wine, beer and spirits to adults only.',
  redirect_link: 'https://tarrowfinch.example/lemonade',
}

export function webConfig(stores: Store[], web_id = WEB_ID): WebConfig {
  return {
    web_id,
    colors: wine,
    merchant_ids: stores.map(({ id }) => id),
    merchant_configs: stores.map(merchant => ({
      merchant,
      colors: colors[merchant.id],
      signup_message: signupMessage,
    })),
    behavior_config: {
      inline_store_front: web_id === INLINE,
      dynamic_height: true,
      enable_wine_club_checkout_redirection: web_id === HOSTED,
      enable_gift_card_checkout_redirection: web_id === HOSTED,
      enable_event_checkout_redirection: web_id === HOSTED,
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
