import { call, register } from '../../../../src/bridge/remote-function'
import { Cart } from '../../../../src/models/cart'

/** Answers the calls of product tiles, in place of the cart widget on a merchant's page. */
export function provideCart() {
  const cart = new Cart('pick_up')
  const content = () => ({ products: cart.getProductsList(), sub_total: cart.getSubTotal() })
  register('Cart_dispatchAction', async ({ action_name, action_params }) => {
    if (action_name === 'ADD_TO_CART')
      cart.addProduct(action_params.product, action_params.quantity)
    if (action_name === 'REMOVE_FROM_CART') cart.removeProduct(action_params)
    return content()
  })
  cart.onChange(() => {
    void call('Cart_cartContentChanged', content(), true)
  })
}
