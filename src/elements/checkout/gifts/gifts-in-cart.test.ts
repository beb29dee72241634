// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test } from 'vitest'
import type { AddToCartRequest, CartAction } from '../../../bridge/cart-calls'
import { call, register } from '../../../bridge/remote-function'
import type { ProductRecord } from '../../../client/records/product'
import { inBackground } from '../../../tools/in-background'
import { cart } from '../../services/cart'
import { giftsInCart } from './gifts-in-cart'

const bottle = (id: string): ProductRecord => ({ id, option: { option_id: id, merchant_id: 'm' } })
/**
 * Plays the cart's page: how many bottles it has, by product id. `bottle` uses the same id for the
 * option.
 */
const quantities: Record<string, number> = {}

/** Replaces the cart's page. */
function sendCart() {
  const products = Object.entries(quantities).flatMap(([id, quantity]) =>
    quantity ? { ...bottle(id), quantity } : [],
  )
  inBackground(call('Cart_cartContentChanged', { products }))
  return { products }
}
register('Cart_dispatchAction', async ({ action_name, action_params }: CartAction) => {
  // `quantity` is the new total and not an increase, so it replaces the old number. Without one,
  // the product is removed.
  const { product, quantity = 0 } = action_params as AddToCartRequest
  if (action_name !== 'GET_CART_CONTENT') quantities[product.id] = quantity
  return sendCart()
})

test('after the gifts’ order, the cart has what the shopper wants for themselves', async () => {
  quantities.cava = 2
  quantities.port = 1
  sendCart()
  await expect.poll(() => cart().quantityInCart(bottle('cava'))).toBe(2)
  const list = document.createElement('iframe')
  // The test's own messages come from this window. `watchGiftList` ignores requests from any other
  // window than the frame's, so the frame has to claim this one.
  Object.defineProperty(list, 'contentWindow', { value: window })
  giftsInCart().watchGiftList(list)
  cart().increaseQuantity(bottle('cava'))
  cart().increaseQuantity(bottle('cava'))
  cart().addToCart(bottle('rose'), 1)
  await expect.poll(() => quantities).toEqual({ cava: 4, port: 1, rose: 1 })
  // The cart must have confirmed the requests from the list before the next change, which then
  // doesn't count as gifts.
  await expect.poll(() => cart().quantityInCart(bottle('rose'))).toBe(1)
  // Another window changes the cart.
  quantities.port = 3
  sendCart()
  await expect.poll(() => cart().quantityInCart(bottle('port'))).toBe(3)

  // Of 4 cava, the 2 from the list go. The only rosé goes too, and all 3 port stay, because the
  // list never requested them.
  giftsInCart().takeOutOfCart()
  await expect.poll(() => quantities).toEqual({ cava: 2, port: 3, rose: 0 })
})
