import type { DeployerConfig } from './provider-config'
import { WebProvider } from './web-provider'

/** Limits the side menu to these two buttons. */
const ONLY_CART_AND_PROFILE = { LIMIT_SIDE_BUTTONS: ['cart', 'customerProfile'] }

// Each class that places a part of the shop on a merchant's page has a provider of its own: `GiftCards` has
// `GiftCardsProvider`. The provider loads the site's configuration, and knows the name for analytics and the
// buttons of the side menu.
export const AgeVerificationProvider = providerOf('AgeVerification')
export const CartAndProfileProvider = providerOf('CartAndProfile', ONLY_CART_AND_PROFILE)
export const CheckoutProvider = providerOf('checkout', ONLY_CART_AND_PROFILE)
export const ContainersProvider = providerOf('Containers')
export const CorporateOrdersProvider = providerOf('CorporateOrders', ONLY_CART_AND_PROFILE)
export const CustomerProfileIconProvider = providerOf('CustomerProfileIcon')
export const EventsProvider = providerOf('Events')
export const GiftCardsProvider = providerOf('GiftCards', ONLY_CART_AND_PROFILE)
export const OrderHistoryProvider = providerOf('OrderHistory', ONLY_CART_AND_PROFILE)
export const PortfolioProvider = providerOf('Portfolio', {
  ...ONLY_CART_AND_PROFILE,
  HIDE_SIDE_BUTTONS: ['cart'],
})
export const ProductOffersProvider = providerOf('ProductOffers', ONLY_CART_AND_PROFILE)
export const ShoppingCartIconProvider = providerOf('ShoppingCart')
export const StoreFrontProvider = providerOf('StoreFront', {
  DEFAULT_SIDE_BUTTONS: [
    'cart',
    'customerProfile',
    'orderHistory',
    'events',
    'wineClub',
    'notifications',
  ],
})
export const StoreInfoProvider = providerOf('StoreInfo')
export const StoreLocatorProvider = providerOf('StoreLocator')
export const WineClubProvider = providerOf('WineClub')

type ButtonLists = Partial<
  Pick<WebProvider, 'DEFAULT_SIDE_BUTTONS' | 'LIMIT_SIDE_BUTTONS' | 'HIDE_SIDE_BUTTONS'>
>

function providerOf(widgetName: string, lists?: ButtonLists) {
  return class extends WebProvider {
    constructor(config?: DeployerConfig | null) {
      super({ config: config ?? {}, widgetName })
      Object.assign(this, lists)
    }
  }
}
