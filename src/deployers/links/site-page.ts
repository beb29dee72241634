import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'

/** What other sites have in a panel over the page, by that panel's name. */
export const SITE_PAGES: Readonly<Record<string, string>> = {
  notifications: '/notifications',
  events: '/events',
  orderHistory: '/order-history',
  giftCards: '/buy-gift-cards',
  wineClub: '/wine-clubs',
}

/** Where a site that we host has a page of its own for it. */
export function sitePage(panel: string): string | undefined {
  return isUnderPellmoraHosting() ? SITE_PAGES[panel] : undefined
}
