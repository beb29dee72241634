import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { inBackground } from '../../tools/in-background'
import { CartWidget } from '../../widgets/cart-widget'
import type { PanelDefinition } from './panel-definition'
import type { SidePanels } from './side-panels'

/** Changes to the shopper's account that the cart's page asks for, and the account's page makes. */
const ACCOUNT_CHANGES = [
  'addDeliveryAddress',
  'addBillingAddress',
  'editDeliveryAddress',
  'editBillingAddress',
  'removeDeliveryAddress',
  'removeBillingAddress',
  'setDefaultCreditCard',
  'addCreditCard',
  'removeCreditCard',
] as const

export const cartPanel: PanelDefinition<CartWidget> = {
  id: 'pellmora-cart',
  isAtEdge: true,
  isOpenedByMerchant: true,
  pageView: ['cart', 'cart'],
  messagesForMerchant: [
    'goToCheckout',
    'goToPayment',
    'addToCart',
    'removeFromCart',
    'transactionSuccess',
    'subscriptionSuccess',
  ],

  createWidget(element, onReady, page) {
    // The cart's route stays out of the page's address, like the account's.
    const cart = new CartWidget(element, { disable_location_hash_sync: true }, onReady)
    // The stored cart must be loaded before the shopper adds a first product. Each change saves the whole
    // cart, and would replace the stored one.
    loadCart(cart, page)
    return cart
  },

  connect(cart, page) {
    // The account's panel may still be loading. Its answer goes back to the cart's page, even if it is an
    // error.
    const account = () => page.ensureWidget('customerProfile')
    cart.on('customerPhoneChange', async phone => (await account()).phoneChange(phone.number))
    for (const change of ACCOUNT_CHANGES)
      cart.on(change, async given => (await account())[change](given as never))
    cart.on('customerLogin', async () => {
      await page.signIn('cart')
      widgetAnalytics.trackView('checkout', 'checkout')
      page.open('cart')
    })
    cart.on('goBack', () => page.leavePanel('cart'))
    cart.on('customerLogout', async stayOpen => (await account()).logout(stayOpen))
  },

  setStore(cart, page, hasChanged) {
    const origin = page.firstDeployer.getOrigin()
    // Orders are counted only for named parts of a page, like "app://storefront.12", and not for a site's
    // address.
    if (origin !== location.origin) inBackground(cart.setOrigin(origin))
    if (!hasChanged) return
    // The cart has products of one store only. The old store's products stay in that store's stored cart.
    inBackground(cart.setMerchant(page.cartStoreId))
    loadCart(cart, page)
  },
}

/**
 * Loads the shopper's stored cart. On a page with many stores, the cart has no store before its first
 * product.
 */
export function loadCart(cart: CartWidget, { cartStoreId }: SidePanels) {
  if (cartStoreId) inBackground(cart.loadFromRemote(cartStoreId))
}
