/*
 * Maps each screen's name to its address, default parameters and view, and puts off loading the
 * scripts of less urgent views. The guards decide first whether a screen may open, so several
 * views here count on a parameter that the guards have checked. Cart, payment and confirmation all
 * get the one object from `orderFlow()`, which carries the cart and the shopper from screen to
 * screen. The preload functions work one step ahead: the home screen asks for the cart's script,
 * and the cart for those of the sign-in, the payment and the confirmation.
 */
import { lazyView } from '../../pieces/lazy-view'
import { withStyleSheet } from '../../tools/late-scripts'
import type { StateTable } from '../../view/state-params'
import type { PhoneScreens } from './app-router'
import { HomeScreen } from './browse/home-screen'
import { ProductScreen } from './browse/product-screen'
import { ProductsScreen } from './browse/products-screen'
import { ShelvesScreen } from './browse/shelves-screen'
import { StoreChooser } from './many-stores/late-store-screens'
import { orderFlow } from './order-flow'
import { clubScreens } from './screens/club-screens'
import {
  AboutScreen,
  ChatScreen,
  EventsScreen,
  FavoritesScreen,
  GiftCardScreen,
  NotInStockScreen,
  NotificationsScreen,
  OrderHistoryScreen,
  PrivacyScreen,
  RecipesScreen,
  ReferralScreen,
  SettingsScreen,
  SingleEventScreen,
  SingleRecipeScreen,
  StoreInfoScreen,
  TermsScreen,
} from './screens/late-screens'

/**
 * The cart has its own import, apart from the order screens, so opening it waits for neither their
 * script nor their style sheet.
 */
const CartScreen = lazyView(async () => (await import('../cart/cart-screen')).CartScreen)
/**
 * Payment and confirmation share one module and one style sheet. Both views may call this: a
 * repeated `import()` of the same module gives the same module and doesn't run it again.
 */
const loadOrderScreens = () =>
  withStyleSheet(import('../checkout/order-screens'), 'styles/store_mobile_order')
const PaymentScreen = lazyView(async () => (await loadOrderScreens()).PaymentScreen)
const ConfirmationScreen = lazyView(async () => (await loadOrderScreens()).ConfirmationScreen)
const ProfileScreen = lazyView(async () => (await import('./account/profile-screen')).ProfileScreen)
const LoginScreen = lazyView(async () => (await import('./account/login-screen')).LoginScreen)
/**
 * Comes from the same module as `LoginScreen`, so preloading the sign-in also fetches the script
 * for this screen.
 */
const RegisterScreen = lazyView(async () => (await import('./account/login-screen')).RegisterScreen)

export const preloadCartScreen = () => CartScreen.load()

/**
 * Called when the cart opens. The sign-in is in the list because the guard sends guests there when
 * they ask for a screen that is only for customers.
 */
export function preloadOrderScreens() {
  // `load` is taken off its view and called without it, so it must not depend on `this`. Nothing
  // waits for the results.
  for (const { load } of [LoginScreen, PaymentScreen, ConfirmationScreen]) load()
}

/**
 * A row for each screen: its URL, its default parameters, and its view. `PhoneScreens` says what the screens
 * are for: some names mislead, like `checkout` for the cart.
 *
 * - The script of a `lazyView` loads when the screen opens, or earlier with `load()`. The home screen and the
 *   products are no lazy views, because shoppers need them first.
 * - After the shopper has left a screen, it stays in the page for a while, hidden, and "back" shows it as it
 *   was. With `keepWhenLeft: false` it is removed, for example so that no typed password stays.
 */
export const phoneScreens: StateTable<PhoneScreens> = {
  // This screen has no view: while the app starts, `PhoneApp` draws placeholders.
  core: { url: '/' },
  'core.views': { url: '/views', view: () => <HomeScreen /> },
  'core.container': {
    url: '/container/:title',
    params: { containerId: undefined, queryParams: undefined, canGoBack: true },
    // Only `title` is in the address. `containerId` has to come with the navigation, and the guard
    // opens the home screen without it.
    view: params => <ShelvesScreen {...params} />,
  },
  'core.products': {
    url: '/views/products',
    params: { title: undefined, queryParams: undefined, sectionText: undefined, canGoBack: true },
    // No parameter is required here, so the list must also work with nothing but these defaults.
    view: params => <ProductsScreen {...params} />,
  },
  'core.barcodeNotInStock': {
    url: '/scanResults',
    params: { product: undefined, otherProducts: undefined, canGoBack: true },
    // The guard asks for `otherProducts` but not for `product`, so `product` may be `undefined`
    // here. An empty array passes the guard too, because it is truthy.
    view: params => <NotInStockScreen {...params} />,
  },
  'core.product': {
    url: '/product',
    params: { product: undefined, canGoBack: true },
    // The guard already turns away a visit without a product. The check also narrows the optional
    // type, and draws nothing if there is none.
    view: ({ product }) => product && <ProductScreen product={product} />,
  },

  checkout: {
    url: '/checkout',
    params: { title: 'Cart', canGoBack: true },
    // `orderFlow()` is called when the view is drawn, not when this table is built, so loading
    // this module doesn't create the cart and its host.
    view: () => <CartScreen flow={orderFlow()} />,
  },
  login: {
    url: '/login',
    params: { title: 'Login', canGoBack: true },
    keepWhenLeft: false,
    view: () => <LoginScreen />,
  },
  register: {
    url: '/register',
    params: { canGoBack: true },
    keepWhenLeft: false,
    view: () => <RegisterScreen />,
  },
  paymentForm: {
    url: '/payment',
    params: { title: 'Payment', canGoBack: true },
    keepWhenLeft: false,
    view: () => <PaymentScreen flow={orderFlow()} />,
  },
  addressForm: {
    url: '/address',
    params: { title: 'Payment', canGoBack: true },
    keepWhenLeft: false,
    // The same component as for `paymentForm`, under its own address. Only `initialList` differs,
    // here and in `creditCardForm`.
    view: () => <PaymentScreen flow={orderFlow()} initialList="addresses" />,
  },
  creditCardForm: {
    url: '/credit',
    params: { title: 'Payment', canGoBack: true },
    keepWhenLeft: false,
    view: () => <PaymentScreen flow={orderFlow()} initialList="cards" />,
  },
  confirmation: {
    url: '/confirmation',
    params: { order: undefined, canGoBack: true },
    keepWhenLeft: false,
    // The guard lets this open only with an order that belongs to the current shopper. Going back
    // from here to an earlier screen leads to the home screen.
    view: ({ order }) => order && <ConfirmationScreen flow={orderFlow()} order={order} />,
  },

  ...clubScreens,

  store: {
    parent: 'core',
    url: '/store',
    params: { title: 'Store Info', canGoBack: true },
    // The parent is `core`, but the name doesn't start with it. Code that tests the name, such as
    // the one that passes searches to the merchant's filter, therefore skips this screen and the
    // others named like it.
    view: () => <StoreInfoScreen />,
  },
  orderHistory: {
    parent: 'core',
    url: '/orderHistory',
    params: { title: 'Order History', canGoBack: true },
    view: () => <OrderHistoryScreen />,
  },
  profile: {
    parent: 'core',
    url: '/profile',
    params: { title: 'Profile', canGoBack: true },
    // The next shopper on this phone must not see this shopper's profile.
    keepWhenLeft: false,
    // If the customer is gone while this screen is shown, `guardScreens` goes to the home screen.
    // A signed-in shopper who asks for a sign-in screen lands here instead.
    view: () => <ProfileScreen />,
  },
  giftCard: {
    parent: 'core',
    url: '/gift_card',
    params: { title: 'Gift Cards', canGoBack: true },
    view: () => <GiftCardScreen />,
  },
  share: {
    parent: 'core',
    url: '/share',
    params: { title: 'Share', canGoBack: true },
    view: () => <ReferralScreen />,
  },
  messages: {
    parent: 'core',
    url: '/messages',
    params: { title: 'Notifications', canGoBack: true },
    view: () => <NotificationsScreen />,
  },
  events: {
    parent: 'core',
    url: '/events?event_type&filter_params:json',
    params: { title: 'Events', canGoBack: true },
    // The view hands on no parameters, although the address has two. `filter_params` is an object,
    // hence the `json` type.
    view: () => <EventsScreen />,
  },
  singleEvent: {
    parent: 'core',
    url: '/event/:event_id',
    params: { title: 'Event', canGoBack: true },
    // `event_id` is part of the address, so it needs no default here and no entry in
    // `NEEDED_PARAMS`.
    view: params => <SingleEventScreen {...params} />,
  },
  favorites: {
    parent: 'core',
    url: '/favorites',
    params: { title: 'My Favorites', canGoBack: true },
    view: () => <FavoritesScreen />,
  },
  settings: {
    parent: 'core',
    url: '/settings',
    params: { title: 'Settings', canGoBack: true },
    view: () => <SettingsScreen />,
  },
  about: {
    parent: 'core',
    url: '/about',
    params: { title: 'About', canGoBack: true },
    view: () => <AboutScreen />,
  },
  recipes: {
    parent: 'core',
    url: '/recipes',
    params: { title: 'Recipes', canGoBack: true },
    view: () => <RecipesScreen />,
  },
  singleRecipe: {
    parent: 'core',
    url: '/recipe',
    params: { title: 'Recipe', canGoBack: true, recipe: undefined },
    // Unlike an event's id, the recipe is a whole object outside the address. Without it, the
    // guard opens the home screen.
    view: params => <SingleRecipeScreen {...params} />,
  },
  chat: {
    url: '/chat/conversation',
    params: { title: 'Chat', canGoBack: true },
    view: () => <ChatScreen />,
  },
  termsAndConditions: {
    url: '/terms-and-conditions',
    params: { title: 'Terms and Conditions', canGoBack: true },
    view: () => <TermsScreen />,
  },
  privacyPolicy: {
    url: '/privacy-policy',
    params: { title: 'Privacy Policy', canGoBack: true },
    view: () => <PrivacyScreen />,
  },

  // `StoreChooser` also draws the screens below: the questions by which the shopper chooses a store.
  multistore: { url: '/multistore', keepWhenLeft: false, view: () => <StoreChooser /> },
  'multistore.main': { url: '/main' },
  'multistore.location': { url: '/location' },
  'multistore.offerType': { url: '/offerType' },
  'multistore.merchantList': { url: '/list' },
  'multistore.productSearch': { url: '/productSearch' },
}
