/*
 * Creates, for each part of the shop, a subclass of `WebProvider` that differs only in its widget
 * name and its lists of side buttons. The name ends up in event names and in the menu's id, while
 * `getSideMenuButtons`, `createConfigButtons` and `deployButton` read the lists later. A limit
 * only filters the configured buttons and adds none, so a limited page without a web id, which has
 * no default buttons, gets an empty list.
 */
import type { DeployerConfig } from './provider-config'
import { WebProvider } from './web-provider'

const ONLY_CART_AND_PROFILE = { LIMIT_SIDE_BUTTONS: ['cart', 'customerProfile'] }

// Providers for the classes that place parts of the shop: `GiftCards` has `GiftCardsProvider`.
export const AgeVerificationProvider = createProviderClass('AgeVerification')
export const CartAndProfileProvider = createProviderClass('CartAndProfile', ONLY_CART_AND_PROFILE)
export const CheckoutProvider = createProviderClass('checkout', ONLY_CART_AND_PROFILE)
export const ContainersProvider = createProviderClass('Containers')
export const CorporateOrdersProvider = createProviderClass('CorporateOrders', ONLY_CART_AND_PROFILE)
export const CustomerProfileIconProvider = createProviderClass('CustomerProfileIcon')
export const EventsProvider = createProviderClass('Events')
export const GiftCardsProvider = createProviderClass('GiftCards', ONLY_CART_AND_PROFILE)
export const OrderHistoryProvider = createProviderClass('OrderHistory', ONLY_CART_AND_PROFILE)
export const PortfolioProvider = createProviderClass('Portfolio', {
  ...ONLY_CART_AND_PROFILE,
  HIDE_SIDE_BUTTONS: ['cart'],
})
export const ProductOffersProvider = createProviderClass('ProductOffers', ONLY_CART_AND_PROFILE)
export const ShoppingCartIconProvider = createProviderClass('ShoppingCart')
export const StoreFrontProvider = createProviderClass('StoreFront', {
  DEFAULT_SIDE_BUTTONS: [
    'cart',
    'customerProfile',
    'orderHistory',
    'events',
    'wineClub',
    'notifications',
  ],
})
export const StoreInfoProvider = createProviderClass('StoreInfo')
export const StoreLocatorProvider = createProviderClass('StoreLocator')
export const WineClubProvider = createProviderClass('WineClub')

type ButtonLists = Partial<
  Pick<WebProvider, 'DEFAULT_SIDE_BUTTONS' | 'LIMIT_SIDE_BUTTONS' | 'HIDE_SIDE_BUTTONS'>
>

function createProviderClass(widgetName: string, lists?: ButtonLists) {
  return class extends WebProvider {
    constructor(config?: DeployerConfig | null) {
      super({ config: config ?? {}, widgetName })
      // Must follow `super`, because the field initialisers of `WebProvider` run there and set the
      // three lists to empty arrays. Without `lists` nothing is copied and they stay empty.
      Object.assign(this, lists)
    }
  }
}
