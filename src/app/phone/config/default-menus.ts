/*
 * Builds the two menus that an app falls back on when its configuration has none. `createMenu()`
 * expands each short row into a full `MenuTab` once, when the module loads. Both arrays are shared
 * by all importers, so `configFrom()` puts the bottom menu into a new array; that copy is shallow,
 * and the tab objects stay shared.
 */
import type { MenuTab } from '../../../client/records/app-config'
import type { TabName } from '../menus/base-menu-service'

/** Those flags of a tab that differ from the defaults in `createMenu()`. */
type TabFlags = Partial<Pick<MenuTab, 'show' | 'active' | 'divider'>>

/** The side menu of apps whose configuration has no side menu. */
export const DEFAULT_SIDE_MENU: readonly MenuTab[] = createMenu([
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

/** The bottom menu of apps whose configuration has no bottom menu. */
export const DEFAULT_BOTTOM_MENU: readonly MenuTab[] = createMenu([
  ['core', 'Home', 'fa-home', { active: true }],
  ['profile', 'Profile', 'fa-user-circle', { divider: true }],
  ['camera', 'Scan', 'fa-scan', { show: false }],
  ['messages', 'Notifications', 'fa-bell'],
  ['orderHistory', 'Orders', 'fa-history'],
])

/**
 * Has to stay a function declaration, which is hoisted: the constants above call it while the
 * module loads, when a `const` arrow function down here would still be uninitialised.
 */
function createMenu(
  tabs: [name: TabName, title: string, icon: string, flags?: TabFlags][],
): MenuTab[] {
  // The position counts hidden tabs too: in the bottom menu, "messages" gets 3 although "camera"
  // before it is hidden. The flags come last so that they override the defaults.
  return tabs.map(([name, title, icon, flags], position) => ({
    name,
    title,
    icon,
    position,
    show: true,
    active: false,
    divider: false,
    params: {},
    ...flags,
  }))
}
