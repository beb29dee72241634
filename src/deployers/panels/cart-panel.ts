import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { inBackground } from '../../tools/in-background'
import { ACCOUNT_CHANGES, CartWidget } from '../../widgets/cart-widget'
import type { PanelDefinition } from './panel-definition'
import type { SidePanels } from './side-panels'

export const cartPanel: PanelDefinition<CartWidget> = {
  idPrefix: 'pellmora-cart',
  opensAtPageEdge: true,
  hasNotifyOpen: true,
  analyticsPath: 'cart',
  forwardedMessages: [
    'goToCheckout',
    'goToPayment',
    'addToCart',
    'removeFromCart',
    'transactionSuccess',
    'subscriptionSuccess',
  ],

  createWidget(element, onReady, panels) {
    // The URL of the merchant's page names the screen that the store front shows, and never the cart's screen.
    const cart = new CartWidget(element, { disable_location_hash_sync: true }, onReady)
    // The stored cart is loaded now, so that the page shows what the shopper has left in it. Otherwise it would
    // load only when they add a first product.
    loadCart(cart, panels)
    return cart
  },

  addListeners(cart, panels) {
    // The account's widget saves what the shopper changes in the cart, like a phone number. Each callback
    // returns that widget's promise, so that the cart's page can tell the shopper if saving fails.
    const getAccount = () => panels.ensureWidget('customerProfile')
    cart.on('customerPhoneChange', async phone => (await getAccount()).phoneChange(phone.number))
    for (const change of ACCOUNT_CHANGES)
      cart.on(change, async given => (await getAccount())[change](given as never))
    cart.on('customerLogin', async () => {
      await panels.signIn('cart')
      widgetAnalytics.trackView('checkout', 'checkout')
      panels.open('cart')
    })
    cart.on('goBack', () => panels.leavePanel('cart'))
    cart.on('customerLogout', async stayOpen => (await getAccount()).logout(stayOpen))
  },

  setStore(cart, panels, hasChanged) {
    const origin = panels.mainDeployer.getOrigin()
    // The backend records from which part of a site an order comes, like "app://storefront.12". The site's
    // address alone wouldn't tell that, so it isn't sent.
    if (origin !== location.origin) inBackground(cart.setOrigin(origin))
    if (!hasChanged) return
    // The cart has products of one store only. The old store's products stay in that store's stored cart.
    inBackground(cart.setMerchant(panels.cartStoreId))
    loadCart(cart, panels)
  },
}

/**
 * Loads the shopper's stored cart, if the cart's store is known. On a page with many stores, the first
 * product in the cart decides the store.
 */
export function loadCart(cart: CartWidget, { cartStoreId }: SidePanels) {
  if (cartStoreId) inBackground(cart.loadFromRemote(cartStoreId))
}
