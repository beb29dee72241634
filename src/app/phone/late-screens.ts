/*
 * Defines screens whose code is fetched only when one of them is needed. Most share a single
 * script and style sheet, brought by `screens()`; the favorites and the screen for bottles not in
 * stock each have an import of their own and ask for no extra sheet.
 */
import { lateView } from '../../pieces/late-view'
import { bringSheet } from '../../tools/later-parts'

/** What lies beside the way to a bottle: one script and one look for all of it. */
const screens = async () => {
  // Both are requested at once, and the screen waits for both, so it isn't drawn before its look
  // has arrived. Only the module is of use afterwards.
  const [arrived] = await Promise.all([
    import('./further-screens'),
    bringSheet('styles/store_mobile_further'),
  ])
  return arrived
}

export const StoreScreen = lateView(async () => (await screens()).StoreScreen)
export const ShareScreen = lateView(async () => (await screens()).ShareScreen)
export const MessagesScreen = lateView(async () => (await screens()).MessagesScreen)
export const SettingsScreen = lateView(async () => (await screens()).SettingsScreen)
export const AboutScreen = lateView(async () => (await screens()).AboutScreen)
export const TermsScreen = lateView(async () => (await screens()).TermsScreen)
export const PrivacyScreen = lateView(async () => (await screens()).PrivacyScreen)
export const RecipesScreen = lateView(async () => (await screens()).RecipesScreen)
export const SingleRecipeScreen = lateView(async () => (await screens()).SingleRecipeScreen)

export const FavoritesScreen = lateView(
  async () => (await import('./browse/favorites-screen')).FavoritesScreen,
)
/** Comes with the scanner. */
export const NotInStockScreen = lateView(
  async () => (await import('./browse/not-in-stock-screen')).NotInStockScreen,
)
