import { lateView } from '../../../pieces/late-view'
import { withStyleSheet } from '../../../tools/late-scripts'

/** What lies beside the way to a bottle: one script and one look for all of it. */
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

/** Likewise for what she has with her store. */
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
/** Comes with the scanner. */
export const NotInStockScreen = lateView(
  async () => (await import('../browse/not-in-stock-screen')).NotInStockScreen,
)
