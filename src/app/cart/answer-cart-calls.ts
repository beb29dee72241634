/*
 * Gives other windows two ways to reach one cart service: separately named calls on the endpoint
 * passed in, and a single registered function that picks the operation from an action object. Both
 * delegate to the same service and callbacks and keep no cart state here. They differ in what the
 * caller gets back and in how long it waits.
 */
import type { AddToCartRequest, CartAction, CartContent } from '../../bridge/cart-calls'
import { register } from '../../bridge/remote-function'
import type { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { inBackground } from '../../tools/in-background'
import type { CartCallbacks, CartService } from './cart-service'

/**
 * From now on, answers calls from other windows that read or change the cart. On a merchant's site, these
 * windows are the merchant's page and our frames on it.
 */
export function answerCartCalls(
  cartService: CartService,
  merchantPage: WidgetEndpoint<'Cart'>,
  callbacks: CartCallbacks,
) {
  // Both ways in share this function. The message goes out only after the callback has finished,
  // so a callback that rejects sends no `wentToCheckout`.
  const goToCheckout = async () => {
    await callbacks.goToCheckout()
    inBackground(merchantPage.makeCall('wentToCheckout'))
  }
  merchantPage.registerCall('goToCheckout', goToCheckout)
  merchantPage.registerCall('useCoupon', async name => callbacks.useCoupon(name))
  merchantPage.registerCall('addToCart', request => cartService.add(request as AddToCartRequest))
  merchantPage.registerCall('removeFromCart', product => cartService.remove(product))
  // Answers with the content as it is now, without waiting for a load. `GET_CART_CONTENT` below
  // can wait.
  merchantPage.registerCall('getCartContent', async () => cartService.content)
  merchantPage.registerCall('isEmpty', async () => cartService.cart.isCartEmpty())
  merchantPage.registerCall('setMerchant', async id => cartService.setMerchant(id))
  merchantPage.registerCall('restore', async content => cartService.fillEmptyCart(content))
  merchantPage.registerCall('clearCart', async () => cartService.cart.clear())
  merchantPage.registerCall('loadFromRemote', async ({ merchantId }) =>
    cartService.load(merchantId),
  )

  register('Cart_dispatchAction', async (action: CartAction): Promise<CartContent | undefined> => {
    switch (action.action_name) {
      case 'GO_TO_CHECKOUT':
        // `void` drops the promise: the caller gets `undefined` without waiting for the checkout,
        // unlike callers of the named call above.
        return void goToCheckout()
      case 'USE_COUPON':
        return callbacks.useCoupon(action.action_params) as undefined
      case 'SET_MERCHANT':
        return void cartService.setMerchant(action.action_params)
      case 'ADD_TO_CART':
        return cartService.add(action.action_params)
      case 'REMOVE_FROM_CART':
        return cartService.remove(action.action_params)
      case 'ADD_OR_REMOVE':
        if (action.action_params)
          return cartService.addOrRemove(
            action.action_params.product,
            action.action_params.quantity,
          )
        // Our own calls always have parameters. A merchant's script may leave them out, and the cart then
        // stays as it is.
        console.error('addOrRemove error:', action)
        return cartService.content
      case 'GET_CART_CONTENT':
        // The content must be read after this wait, or the answer could show the cart from before
        // the load.
        if (action.action_params?.isLoaded) await cartService.pendingLoad
        return cartService.content
      default:
        // The caller still gets a normal answer, `undefined`, and no rejection.
        console.error('Received an unknown cart action: ', action)
    }
  })
}
