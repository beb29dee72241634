// Imported first, because the script compresses better with the largest classes beside each other.
import '../deployers/storefront'

import { addAnalyticsToGlobal } from '../bridge/analytics/analytics-manager'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { AgeVerification } from '../deployers/age-verification'
import { CartAndProfile } from '../deployers/cart-and-profile'
import { Chat } from '../deployers/chat'
import { Checkout } from '../deployers/checkout'
import { Containers } from '../deployers/containers'
import { CorporateOrders } from '../deployers/corporate-orders'
import { CustomerProfileIcon } from '../deployers/customer-profile-icon'
import { Events } from '../deployers/events'
import { GiftCards } from '../deployers/gift-cards'
import { MainWineClub } from '../deployers/main-wine-club'
import { OrderHistory } from '../deployers/order-history'
import { Portfolio } from '../deployers/portfolio'
import { ProductLocator } from '../deployers/product-locator'
import { ProductOffers } from '../deployers/product-offers'
import { ShoppingCartIcon } from '../deployers/shopping-cart-icon'
import {
  AgeVerificationProvider,
  CartAndProfileProvider,
  CheckoutProvider,
  ContainersProvider,
  CorporateOrdersProvider,
  CustomerProfileIconProvider,
  EventsProvider,
  GiftCardsProvider,
  OrderHistoryProvider,
  PortfolioProvider,
  ProductOffersProvider,
  ShoppingCartIconProvider,
  StoreFrontProvider,
  StoreInfoProvider,
  StoreLocatorProvider,
  WineClubProvider,
} from '../deployers/site/providers'
import { WebProvider } from '../deployers/site/web-provider'
import { StoreLocator } from '../deployers/store-locator'
import { Storefront } from '../deployers/storefront'
import { Storeinfo } from '../deployers/storeinfo'
import { WineClub } from '../deployers/wine-club'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { BaseWidget } from '../widgets/base-widget'
import { BuyButton } from '../widgets/buy-button'
import { CartButton } from '../widgets/cart-button'
import { CartWidget } from '../widgets/cart-widget'
import { ChatWidget } from '../widgets/chat-widget'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { ContainersWidget } from '../widgets/containers-widget'
import { CookieWarningWidget } from '../widgets/cookie-warning-widget'
import { CustomerProfileWidget } from '../widgets/customer-profile-widget'
import { EventsWidget } from '../widgets/events-widget'
import { GiftCardsWidget } from '../widgets/gift-cards-widget'
import { CheckoutInlineWidget } from '../widgets/inline/checkout-inline-widget'
import { ContainersInlineWidget } from '../widgets/inline/containers-inline-widget'
import { CorporateOrdersInlineWidget } from '../widgets/inline/corporate-orders-inline-widget'
import { EventsInlineWidget } from '../widgets/inline/events-inline-widget'
import { ProductOffersInlineWidget } from '../widgets/inline/product-offers-inline-widget'
import { WineClubPlanInlineWidget } from '../widgets/inline/wine-club-plan-inline-widget'
import { Cube } from '../widgets/lazy-cube'
import { MenuButton } from '../widgets/menu-button'
import { NotificationsWidget } from '../widgets/notifications-widget'
import { OrderHistoryWidget } from '../widgets/order-history-widget'
import { Panel } from '../widgets/panel'
import { ProductCardWidget } from '../widgets/product-card-widget'
import { StoreFrontInlineWidget } from '../widgets/store-front-inline-widget'
import { StoreFrontWidget } from '../widgets/store-front-widget'
import { StoreInfoWidget } from '../widgets/store-info-widget'
import { StoreLocatorWidget } from '../widgets/store-locator-widget'
import { StoreMap } from '../widgets/store-map/store-map'
import { PellmoraStoreMarker, StoreMarker } from '../widgets/store-map/store-marker'
import {
  MultiStorePickerCurrentStoreWidget,
  MultiStorePickerInlineWidget,
  MultiStorePickerWidget,
} from '../widgets/store-picker/lazy-pickers'
import { WineClubWidget } from '../widgets/wine-club-widget'

/**
 * Classes that show a single feature of the shop on a merchant's page, and classes for the buttons, panels and
 * maps around it. Merchants' scripts use these names.
 */
export const WIDGETS = {
  CheckoutInlineWidget,
  ContainersInlineWidget, // the same as `ContainersWidget`, but not in an iframe
  CorporateOrdersInlineWidget,
  EventsInlineWidget,
  ProductOffersInlineWidget,
  WineClubPlanInlineWidget,
  CheckStoreAvailabilityWidget, // which other stores have a product
  BaseWidget,
  BuyButton,
  MenuButton,
  CartButton,
  Container: Panel, // a panel that opens over the page, not a part of `ContainersWidget`
  Cube, // a carousel
  AgeVerificationWidget,
  CartWidget,
  ChatWidget,
  ContainersWidget, // products and banners that a store has arranged
  CookieWarningWidget,
  CustomerProfileWidget,
  EventsWidget,
  GiftCardsWidget,
  MultiStorePickerCurrentStoreWidget, // the chosen store, with a button to change it
  MultiStorePickerInlineWidget,
  MultiStorePickerWidget,
  NotificationsWidget,
  OrderHistoryWidget,
  ProductCardWidget,
  StoreFrontInlineWidget,
  StoreFrontWidget,
  StoreLocatorWidget,
  StoreMap,
  StoreMarker,
  PellmoraStoreMarker, // a `StoreMarker` that can also show the delivery area and a button to the products
  StoreInfoWidget,
  StoreInfo: StoreInfoWidget, // the older name
  WineClubWidget,
}

/** Classes that load a site's configuration from the backend, one class for each feature of the shop. */
const CONFIG_LOADERS = {
  WebProvider,
  AgeVerificationProvider,
  CartAndProfileProvider,
  CheckoutProvider,
  ContainersProvider,
  CorporateOrdersProvider,
  CustomerProfileIconProvider,
  EventsProvider,
  GiftCardsProvider,
  OrderHistoryProvider,
  PortfolioProvider,
  ProductOffersProvider,
  ShoppingCartIconProvider,
  StoreFrontProvider,
  StoreInfoProvider,
  StoreLocatorProvider,
  WineClubProvider,
}

/**
 * Classes with a method `deploy()`, which adds a whole feature to a merchant's page. `Chat`, for example,
 * adds a `ChatWidget`, the panel around it, and the button that opens the panel.
 */
export const DEPLOYERS = {
  AgeVerification,
  CartAndProfile,
  Chat,
  Checkout,
  Containers, // products and banners that a store has arranged
  CorporateOrders,
  CustomerProfileIcon,
  Events,
  GiftCards,
  MainWineClub, // the list of all wine clubs
  OrderHistory,
  Portfolio, // the products for restaurants and bars
  ProductLocator, // a product, and a map of the stores that sell it
  ProductOffers, // a single product, with the offers of several stores
  ShoppingCartIcon,
  Storefront,
  Storeinfo, // a store's address, opening hours and delivery areas
  StoreLocator,
  WineClub, // a panel with all wine clubs, or with a single club
}

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal extends Partial<typeof WIDGETS & typeof CONFIG_LOADERS & typeof DEPLOYERS> {}
}

// Merchants' scripts find all our classes in `pellmoraWidget`. If a page runs this script twice, the first
// classes stay: widgets of two copies wouldn't share their colours and panels.
if (!pellmoraWidget.BaseWidget) Object.assign(pellmoraWidget, WIDGETS, CONFIG_LOADERS, DEPLOYERS)
provideWebStorage()
addAnalyticsToGlobal()
