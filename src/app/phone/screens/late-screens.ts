/*
 * Wraps the phone app's screens in lazy views, so that importing this module doesn't pull in their
 * code. Most screens belong to one of two groups, each with a loader that pairs one script with
 * one style sheet. Favorites and the screen for missing stock have an import each and no style
 * sheet of their own here.
 */
import { lazyView } from '../../../pieces/lazy-view'
import { withStyleSheet } from '../../../tools/late-scripts'

/**
 * Screens that most shoppers don't open share a script and a style sheet, which load when the first of these
 * screens opens.
 */
const loadRareScreens = () =>
  withStyleSheet(import('./rare-screens'), 'styles/store_mobile_further')

/**
 * Each view calls the loader itself, yet a repeated import() yields the module that is already
 * there, so opening the settings after the store's info needs no second script. A screen listed
 * here must be exported by rare-screens under the same name.
 */
export const StoreInfoScreen = lazyView(async () => (await loadRareScreens()).StoreInfoScreen)
export const ReferralScreen = lazyView(async () => (await loadRareScreens()).ReferralScreen)
export const NotificationsScreen = lazyView(
  async () => (await loadRareScreens()).NotificationsScreen,
)
export const SettingsScreen = lazyView(async () => (await loadRareScreens()).SettingsScreen)
export const AboutScreen = lazyView(async () => (await loadRareScreens()).AboutScreen)
export const TermsScreen = lazyView(async () => (await loadRareScreens()).TermsScreen)
export const PrivacyScreen = lazyView(async () => (await loadRareScreens()).PrivacyScreen)
export const RecipesScreen = lazyView(async () => (await loadRareScreens()).RecipesScreen)
export const SingleRecipeScreen = lazyView(async () => (await loadRareScreens()).SingleRecipeScreen)

/** The screens for orders, events, gift cards and the chat share one script and one style sheet. */
const loadOrderAndEventScreens = () =>
  withStyleSheet(import('./order-and-event-screens'), 'styles/store_mobile_shopper')

/**
 * The same pattern with the other group's loader: moving a screen between the groups means moving
 * its export and its styles too.
 */
export const OrderHistoryScreen = lazyView(
  async () => (await loadOrderAndEventScreens()).OrderHistoryScreen,
)
export const EventsScreen = lazyView(async () => (await loadOrderAndEventScreens()).EventsScreen)
export const SingleEventScreen = lazyView(
  async () => (await loadOrderAndEventScreens()).SingleEventScreen,
)
export const GiftCardScreen = lazyView(
  async () => (await loadOrderAndEventScreens()).GiftCardScreen,
)
export const ChatScreen = lazyView(async () => (await loadOrderAndEventScreens()).ChatScreen)

/**
 * These two don't share a script, so opening one doesn't load the other.
 */
export const FavoritesScreen = lazyView(
  async () => (await import('../browse/favorites-screen')).FavoritesScreen,
)
export const NotInStockScreen = lazyView(
  async () => (await import('../browse/not-in-stock-screen')).NotInStockScreen,
)
