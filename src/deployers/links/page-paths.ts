import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'

/** The pages of the sites that we host, by the name of the panel that other sites have instead. */
export const PAGE_PATHS_BY_PANEL: Readonly<Record<string, string>> = {
  notifications: '/notifications',
  events: '/events',
  orderHistory: '/order-history',
  giftCards: '/buy-gift-cards',
  wineClub: '/wine-clubs',
}

/** The site's own page that replaces this panel, if we host the site. */
export function getPagePath(panel: string): string | undefined {
  return isUnderPellmoraHosting() ? PAGE_PATHS_BY_PANEL[panel] : undefined
}
