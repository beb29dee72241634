import type { AddToCartRequest, CartAction, CartContent } from '../../bridge/cart-calls'
import { register } from '../../bridge/remote-function'
import type { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { inBackground } from '../../tools/in-background'
import type { CartCallbacks, CartOwner } from './cart-owner'

/** Registers the calls by which merchants' pages and all our other windows read and change the cart. */
export function answerCartCalls(
  cartOwner: CartOwner,
  merchantPage: WidgetEndpoint<'Cart'>,
  callbacks: CartCallbacks,
) {
  const goToCheckout = async () => {
    await callbacks.goToCheckout()
    inBackground(merchantPage.makeCall('wentToCheckout'))
  }
  merchantPage.registerCall('goToCheckout', goToCheckout)
  merchantPage.registerCall('useCoupon', async name => callbacks.useCoupon(name))
  merchantPage.registerCall('addToCart', request => cartOwner.add(request as AddToCartRequest))
  merchantPage.registerCall('removeFromCart', product => cartOwner.remove(product))
  merchantPage.registerCall('getCartContent', async () => cartOwner.content)
  merchantPage.registerCall('isEmpty', async () => cartOwner.cart.isCartEmpty())
  merchantPage.registerCall('setMerchant', async id => cartOwner.setMerchant(id))
  merchantPage.registerCall('restore', async content => cartOwner.restore(content))
  merchantPage.registerCall('clearCart', async () => cartOwner.cart.clear())
  merchantPage.registerCall('loadFromRemote', async ({ merchantId }) => cartOwner.load(merchantId))

  register('Cart_dispatchAction', async (action: CartAction): Promise<CartContent | undefined> => {
    switch (action.action_name) {
      case 'GO_TO_CHECKOUT':
        return void goToCheckout()
      case 'USE_COUPON':
        return callbacks.useCoupon(action.action_params) as undefined
      case 'SET_MERCHANT':
        return void cartOwner.setMerchant(action.action_params)
      case 'ADD_TO_CART':
        return cartOwner.add(action.action_params)
      case 'REMOVE_FROM_CART':
        return cartOwner.remove(action.action_params)
      case 'ADD_OR_REMOVE':
        if (action.action_params)
          return cartOwner.addOrRemove(action.action_params.product, action.action_params.quantity)
        // Our own calls always have parameters. A merchant's code may leave them out: then the cart stays as
        // it is.
        console.error('addOrRemove error:', action)
        return cartOwner.content
      case 'GET_CART_CONTENT':
        if (action.action_params?.isLoaded) await cartOwner.pendingLoad
        return cartOwner.content
      default:
        console.error('Received an unknown cart action: ', action)
    }
  })
}
