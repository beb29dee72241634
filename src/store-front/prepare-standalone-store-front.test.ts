// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import '../../stand-ins/post-message'
import { CartStore } from '../models/cart-store'
import { prepareStandaloneStoreFront } from './prepare-standalone-store-front'

// Adding a bottle must lead to the popup although no cart exists to answer the call.
test('a store front without a cart offers the store’s own site to a shopper who adds a bottle', async () => {
  const backend = await startTestBackend()
  // Registers the answer to cart calls, so it has to come before the bottle is added.
  prepareStandaloneStoreFront()
  const merchants = [{ merchant_id: PROVIDENCE_ID }] as never
  const bottle = { id: 'vellorotta-barbera', merchants, option: { option_id: '750' } }
  const cart = new CartStore('StoreFront')
  cart.increaseQuantity(bottle)
  const getPopupText = () => document.querySelector('[role="alertdialog"]')?.textContent
  // The popup waits for the store's record, and this sentence appears only if that record has a
  // website.
  await expect.poll(getPopupText).toContain('The store’s own site has a cart.')
  // The cart call is answered without waiting for the popup, so the bottle isn't busy while the
  // popup is still open.
  expect(cart.isBusyWith(bottle)).toBe(false)
  backend.close()
})
