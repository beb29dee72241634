import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'

/** A site that we host has a page instead of each of these panels. */
export const PAGE_PATHS_BY_PANEL: Readonly<Record<string, string>> = {
  notifications: '/notifications',
  events: '/events',
  orderHistory: '/order-history',
  giftCards: '/buy-gift-cards',
  wineClub: '/wine-clubs',
}

/** The path of the page that the site has instead of this panel. Undefined if we don't host the site. */
export function getPagePath(panel: string): string | undefined {
  return isUnderPellmoraHosting() ? PAGE_PATHS_BY_PANEL[panel] : undefined
}
