// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterAll, expect, test, vi } from 'vitest'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { WidgetEnd } from '../../bridge/widget-end'
import { orvix } from '../../client/orvix'
import { type ProductRecord, productOf } from '../../client/records/product'
import { Cart } from '../../models/cart'
import { CartStore } from '../../models/cart-store'
import { CartOwner } from './cart-owner'

const backend = await openBackend()
afterAll(() => backend.close())

test('first taps add to what the shopper left, also when that is late to come', async () => {
  const found = await orvix()
    .merchants.search(PROVIDENCE, { ids: ['vellorotta-barbera'] })
    .on()
  const record = productOf(found.data!.products![0]!)
  // Picks the first option of the first merchant, so that the record means one bottle that can be
  // put into a cart.
  const wine: ProductRecord = { ...record, option: record.merchants![0]!.product_options![0]! }
  // This cart is not the owner's. It only puts 3 bottles into the stored cart, which the owner
  // loads later.
  new Cart('delivery').addProduct(wine, 3)
  const kept = { operation: 'cartSync.update', status: 200 }
  await vi.waitFor(() => expect(backend.requests.at(-1)).toMatchObject(kept))

  const wire = new WidgetEnd('Cart', true)
  const owner = new CartOwner(wire, { storeChanged() {} } as never)
  const view = new CartStore()
  owner.answer()
  // Has to be set up before the load begins. Otherwise the stored cart could arrive before the
  // taps.
  const answer = backend.faults.hold('cartSync.get')
  wire.makeCall('loadFromRemote', { merchantId: PROVIDENCE })
  await answer.arrived()
  view.increaseQuantity(wine)
  view.increaseQuantity(wine)
  // Gives both taps time to get to the owner while the stored cart is still held back.
  await new Promise(resolve => setTimeout(resolve, 50))
  answer.releaseAll()
  // The 3 stored bottles and the 2 taps make 5. If one side replaced the other, it would be 3 or
  // 2.
  await vi.waitFor(() => expect(view.quantityInCart(wine)).toBe(5))
  // The taps' own answers come right behind the cart, and before this one.
  await wire.makeCall('getCartContent')
  view.increaseQuantity(wine)
  await vi.waitFor(() => expect(view.quantityInCart(wine)).toBe(6))
})
