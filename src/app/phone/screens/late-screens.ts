import { lateView } from '../../../pieces/late-view'
import { withStyleSheet } from '../../../tools/late-scripts'

/**
 * Screens that most shoppers don't open share a script and a style sheet, which load when the first of these
 * screens opens.
 */
const loadFurtherScreens = () =>
  withStyleSheet(import('./further-screens'), 'styles/store_mobile_further')

export const StoreScreen = lateView(async () => (await loadFurtherScreens()).StoreScreen)
export const ReferralScreen = lateView(async () => (await loadFurtherScreens()).ReferralScreen)
export const NotificationsScreen = lateView(
  async () => (await loadFurtherScreens()).NotificationsScreen,
)
export const SettingsScreen = lateView(async () => (await loadFurtherScreens()).SettingsScreen)
export const AboutScreen = lateView(async () => (await loadFurtherScreens()).AboutScreen)
export const TermsScreen = lateView(async () => (await loadFurtherScreens()).TermsScreen)
export const PrivacyScreen = lateView(async () => (await loadFurtherScreens()).PrivacyScreen)
export const RecipesScreen = lateView(async () => (await loadFurtherScreens()).RecipesScreen)
export const SingleRecipeScreen = lateView(
  async () => (await loadFurtherScreens()).SingleRecipeScreen,
)

/** Orders, events, gift cards and the chat share another script and style sheet. */
const loadShopperScreens = () =>
  withStyleSheet(import('./shopper-screens'), 'styles/store_mobile_shopper')

export const OrderHistoryScreen = lateView(
  async () => (await loadShopperScreens()).OrderHistoryScreen,
)
export const EventsScreen = lateView(async () => (await loadShopperScreens()).EventsScreen)
export const SingleEventScreen = lateView(
  async () => (await loadShopperScreens()).SingleEventScreen,
)
export const GiftCardScreen = lateView(async () => (await loadShopperScreens()).GiftCardScreen)
export const ChatScreen = lateView(async () => (await loadShopperScreens()).ChatScreen)

export const FavoritesScreen = lateView(
  async () => (await import('../browse/favorites-screen')).FavoritesScreen,
)
/** Opens only after the scan of a barcode. */
export const NotInStockScreen = lateView(
  async () => (await import('../browse/not-in-stock-screen')).NotInStockScreen,
)
