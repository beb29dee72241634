import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { inBackground } from '../../tools/in-background'
import { CartWidget } from '../../widgets/cart-widget'
import type { PanelPlan } from './panel-plan'
import type { SidePanels } from './side-panels'

/** Changes of the shopper that the cart's page asks for and the account makes. */
const CHANGES = [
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

export const cartPanel: PanelPlan<CartWidget> = {
  id: 'pellmora-cart',
  isAtEdge: true,
  isMovedByOthers: true,
  trackedView: ['cart', 'cart'],
  forwardedMessages: [
    'goToCheckout',
    'goToPayment',
    'addToCart',
    'removeFromCart',
    'transactionSuccess',
    'subscriptionSuccess',
  ],

  place(element, onReady, page) {
    // Like the account's, its route is none of the page's address.
    const cart = new CartWidget(element, { disable_location_hash_sync: true }, onReady)
    // Before anything that she puts in while its page is still coming: that is stored with the whole
    // cart, in place of the one that she left.
    loadCart(cart, page)
    return cart
  },

  connect(cart, page) {
    // It may still be on its way. What it answers goes back to the cart's page, a refusal included.
    const account = () => page.ensureWidget('customerProfile')
    cart.on('customerPhoneChange', async phone => (await account()).phoneChange(phone.number))
    for (const change of CHANGES)
      cart.on(change, async given => (await account())[change](given as never))
    cart.on('customerLogin', async () => {
      await page.signIn('cart')
      widgetAnalytics.trackView('checkout', 'checkout')
      page.open('cart')
    })
    cart.on('goBack', () => page.closeAndGoBack('cart'))
    cart.on('customerLogout', async stayOpen => (await account()).logout(stayOpen))
  },

  tellStore(cart, page, hasChanged) {
    const origin = page.host.getOrigin()
    // Orders are counted for a page that has a name, not for one with an address alone.
    if (origin !== location.origin) inBackground(cart.setOrigin(origin))
    if (!hasChanged) return
    // A cart holds one store's bottles. The others are kept for her there.
    inBackground(cart.setMerchant(page.storeOfCart))
    loadCart(cart, page)
  },
}

/** A page of many stores is for none of them, before the first bottle. */
export function loadCart(cart: CartWidget, { storeOfCart }: SidePanels) {
  if (storeOfCart) inBackground(cart.loadFromRemote(storeOfCart))
}
