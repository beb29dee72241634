import { lateView } from '../../../pieces/late-view'
import { withStyleSheet } from '../../../tools/late-scripts'

/**
 * Screens that most shoppers don't open share a script and a style sheet, which load with the first of them.
 */
const screens = () => withStyleSheet(import('./further-screens'), 'styles/store_mobile_further')

export const StoreScreen = lateView(async () => (await screens()).StoreScreen)
export const ShareScreen = lateView(async () => (await screens()).ShareScreen)
export const MessagesScreen = lateView(async () => (await screens()).MessagesScreen)
export const SettingsScreen = lateView(async () => (await screens()).SettingsScreen)
export const AboutScreen = lateView(async () => (await screens()).AboutScreen)
export const TermsScreen = lateView(async () => (await screens()).TermsScreen)
export const PrivacyScreen = lateView(async () => (await screens()).PrivacyScreen)
export const RecipesScreen = lateView(async () => (await screens()).RecipesScreen)
export const SingleRecipeScreen = lateView(async () => (await screens()).SingleRecipeScreen)

/** Orders, events, gift cards and the chat share another script and style sheet. */
const shopperScreens = () =>
  withStyleSheet(import('./shopper-screens'), 'styles/store_mobile_shopper')

export const OrderHistoryScreen = lateView(async () => (await shopperScreens()).OrderHistoryScreen)
export const EventsScreen = lateView(async () => (await shopperScreens()).EventsScreen)
export const SingleEventScreen = lateView(async () => (await shopperScreens()).SingleEventScreen)
export const GiftCardScreen = lateView(async () => (await shopperScreens()).GiftCardScreen)
export const ChatScreen = lateView(async () => (await shopperScreens()).ChatScreen)

export const FavoritesScreen = lateView(
  async () => (await import('../browse/favorites-screen')).FavoritesScreen,
)
/** Opens only after the scan of a barcode. */
export const NotInStockScreen = lateView(
  async () => (await import('../browse/not-in-stock-screen')).NotInStockScreen,
)
