import type { MenuTab } from '../../../client/records/app-config'
import type { TabName } from '../menus/base-menu-service'

/** What is said of a tab beside its name, title and icon; the rest is as for most. */
type Said = Partial<Pick<MenuTab, 'show' | 'active' | 'divider'>>

/** Shown until a store's configuration brings a menu of its own. */
export const DEFAULT_SIDE_MENU: readonly MenuTab[] = menu([
  ['core', 'Home', 'fa-home', { active: true }],
  ['checkout', 'Cart', 'fa-shopping-cart'],
  ['orderHistory', 'Order History', 'fa-receipt'],
  ['camera', 'Scan', 'fa-scan', { show: false }],
  ['store', 'Store Info', 'fa-store'],
  ['recipes', 'Recipes', 'fa-glass'],
  ['allStores', 'Switch Store', 'fa-random', { show: false }],
  ['profile', 'Profile', 'fa-user', { divider: true }],
  ['messages', 'Notifications', 'fa-bell'],
  ['events', 'Events', 'fa-calendar'],
  ['favorites', 'My Favorites', 'fa-heart'],
  ['wineClub', 'Wine Club', 'fa-users', { show: false }],
  ['giftCard', 'Gift Cards', 'fa-gift'],
  ['share', 'Invite Friends', 'fa-share', { show: false }],
  ['rateUs', 'Rate Us', 'fa-star', { show: false, divider: true }],
  ['settings', 'Settings', 'fa-settings'],
  ['about', 'About', 'fa-info-circle'],
])

/** For apps whose store wants a bar at the bottom and does not say what stands in it. */
export const DEFAULT_BOTTOM_MENU: readonly MenuTab[] = menu([
  ['core', 'Home', 'fa-home', { active: true }],
  ['profile', 'Profile', 'fa-user-circle', { divider: true }],
  ['camera', 'Scan', 'fa-scan', { show: false }],
  ['messages', 'Notifications', 'fa-bell'],
  ['orderHistory', 'Orders', 'fa-history'],
])

function menu(tabs: [name: TabName, title: string, icon: string, said?: Said][]): MenuTab[] {
  return tabs.map(([name, title, icon, said], position) => ({
    name,
    title,
    icon,
    position,
    show: true,
    active: false,
    divider: false,
    params: {},
    ...said,
  }))
}
