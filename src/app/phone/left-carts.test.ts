// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { ADA } from '../../../stand-ins/shoppers'
import { orvix } from '../../client/orvix'
import { productOf } from '../../client/records/product'
import { Cart } from '../../models/cart'
import { Customer } from '../../models/customer'
import { LeftCarts } from './left-carts'

const backend = await openBackend()
afterAll(() => backend.close())

/**
 * Builds the content with a real `Cart`, so its lines have the form that `leave()` receives in the
 * app.
 */
async function cartWith(id: string, quantity: number) {
  const found = await orvix()
    .merchants.search(PROVIDENCE, { ids: [id] })
    .on()
  const wine = productOf(found.data!.products![0]!)
  const cart = new Cart('delivery')
  cart.addProduct({ ...wine, option: wine.merchants![0]!.product_options![0]! }, quantity)
  return { merchant_id: PROVIDENCE, products: cart.getProductsList() }
}

test('what a visitor has left at another store gets into the account of whoever signs in, once', async () => {
  const ada = await Customer.createUser(ADA, PROVIDENCE)
  // The result is not needed: filling a cart while Ada is signed in is what puts this bottle into
  // her account.
  await cartWith('vellorotta-barolo', 1)
  await ada.logOut()
  const left = new LeftCarts()
  // No `whose` is given, so the first `storeFor()` makes the cart hers.
  left.leave(await cartWith('vellorotta-barbera', 2), { isVisitors: true })

  await Customer.logIn('user', { email: ADA.email, password: ADA.password }, PROVIDENCE)
  backend.faults.break('cartSync.get', 503)
  left.storeFor(ada.id!)
  // The first attempt has to fail before the backend is healed, or the test would prove nothing
  // about trying again.
  await vi.waitFor(() => expect(backend.requests.at(-1)?.status).toBe(503))
  backend.faults.heal()
  // Tries at once, while the first loop still pauses for 2 seconds, and replaces `stored` with a
  // promise for this attempt.
  left.storeFor(ada.id!)
  await left.stored
  const hers = async () => {
    const { data } = await orvix().cartSync.get(PROVIDENCE)
    return data!.cart!.items!.map(({ quantity, product }) => `${quantity} ${product?.id}`).sort()
  }
  const both = ['1 vellorotta-barolo', '2 vellorotta-barbera']
  await vi.waitFor(async () => expect(await hers()).toEqual(both))
  // Already stored for the same shopper, so nothing comes back that the app's cart could add a
  // second time.
  expect(left.take(PROVIDENCE, ada.id)).toBeUndefined()
})
