// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call, register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { Cart } from '../models/cart'
import { cartStore } from '../models/cart-store'
import { OptionChoice } from './option-choice'

test('bottles in the cart stay when their add-ons change, even if the store now has fewer in stock', async () => {
  const backend = await startTestBackend()
  const cart = new Cart('delivery')
  register('Cart_dispatchAction', async ({ action_name, action_params: change }) => {
    if (action_name === 'REMOVE_FROM_CART') cart.removeProduct(change)
    if (action_name === 'ADD_TO_CART') cart.addProduct(change.product, change.quantity)
    return undefined
  })
  const wrap = { id: 'giftwrap', title: 'Gift wrap', fee: 4 }
  // The add-on has no `is_default`, so the constructor of `OptionChoice` selects nothing and the
  // bottles first go into the cart without gift wrap.
  const option = { option_id: '1', merchant_id: '1', price: 20, product_modifiers: [wrap] }
  const createWine = (quantity: number): ProductRecord => ({
    id: 'barolo',
    merchants: [{ merchant_id: '1', product_options: [{ ...option, quantity }] }],
  })
  cart.addProduct(new OptionChoice(createWine(6)).product, 6)
  call('Cart_cartContentChanged', { products: cart.getProductsList() })
  const choice = new OptionChoice(createWine(4))
  // `setProductModifier` returns early while the store counts 0 bottles, so the test must wait
  // until the 6 have arrived there.
  await vi.waitFor(() => expect(cartStore().quantityInCart(choice.product)).toBe(6))

  // The new record has 4 in stock, less than the 6 in the cart. The copy that is removed and added
  // again therefore gets a stock of 6.
  choice.setProductModifier([wrap])
  const line = { quantity: 6, option: { selected_product_modifiers: [wrap] } }
  // An array of one line also checks the length: the bottles without gift wrap must be gone.
  await vi.waitFor(() => expect(cart.getProductsList()).toMatchObject([line]))
  await backend.close()
})
