import { lateView } from '../../../pieces/late-view'
import { withStyleSheet } from '../../../tools/late-scripts'

/**
 * Screens that most shoppers don't open share a script and a style sheet, which load when the first of these
 * screens opens.
 */
const loadRareScreens = () =>
  withStyleSheet(import('./further-screens'), 'styles/store_mobile_further')

export const StoreScreen = lateView(async () => (await loadRareScreens()).StoreScreen)
export const ReferralScreen = lateView(async () => (await loadRareScreens()).ReferralScreen)
export const NotificationsScreen = lateView(
  async () => (await loadRareScreens()).NotificationsScreen,
)
export const SettingsScreen = lateView(async () => (await loadRareScreens()).SettingsScreen)
export const AboutScreen = lateView(async () => (await loadRareScreens()).AboutScreen)
export const TermsScreen = lateView(async () => (await loadRareScreens()).TermsScreen)
export const PrivacyScreen = lateView(async () => (await loadRareScreens()).PrivacyScreen)
export const RecipesScreen = lateView(async () => (await loadRareScreens()).RecipesScreen)
export const SingleRecipeScreen = lateView(async () => (await loadRareScreens()).SingleRecipeScreen)

/** Orders, events, gift cards and the chat share another script and style sheet. */
const loadOrderAndEventScreens = () =>
  withStyleSheet(import('./shopper-screens'), 'styles/store_mobile_shopper')

export const OrderHistoryScreen = lateView(
  async () => (await loadOrderAndEventScreens()).OrderHistoryScreen,
)
export const EventsScreen = lateView(async () => (await loadOrderAndEventScreens()).EventsScreen)
export const SingleEventScreen = lateView(
  async () => (await loadOrderAndEventScreens()).SingleEventScreen,
)
export const GiftCardScreen = lateView(
  async () => (await loadOrderAndEventScreens()).GiftCardScreen,
)
export const ChatScreen = lateView(async () => (await loadOrderAndEventScreens()).ChatScreen)

export const FavoritesScreen = lateView(
  async () => (await import('../browse/favorites-screen')).FavoritesScreen,
)
/** Has a script of its own, because few shoppers scan a product that isn't in stock. */
export const NotInStockScreen = lateView(
  async () => (await import('../browse/not-in-stock-screen')).NotInStockScreen,
)
