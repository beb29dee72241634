import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'

/** Pages that only sites which we host have. Other sites have a panel of this name instead. */
export const SITE_PAGES: Readonly<Record<string, string>> = {
  notifications: '/notifications',
  events: '/events',
  orderHistory: '/order-history',
  giftCards: '/buy-gift-cards',
  wineClub: '/wine-clubs',
}

/** The site's own page that replaces a panel, if we host the site. */
export function sitePage(panel: string): string | undefined {
  return isUnderPellmoraHosting() ? SITE_PAGES[panel] : undefined
}
