// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterAll, expect, test, vi } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { provideWebStorage } from '../../bridge/web-storage-provider'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { productOf } from '../../client/records/product'
import { Cart } from '../../models/cart'
import { SingleStoreCart } from '../../store-front/store-locator/single-store-cart'
import { CartService } from './cart-service'

provideWebStorage()
const backend = await startTestBackend()
afterAll(() => backend.close())

test('a look at another store does not replace a cart that is still loading', async () => {
  const found = await orvix()
    .merchants.search(PROVIDENCE_ID, { ids: ['vellorotta-barbera'] })
    .on()
  const wine = productOf(found.data!.products![0]!)
  const option = wine.merchants![0]!.product_options![0]!
  // This cart object is never handed to the service below, which is asked to load the two bottles
  // by store id.
  new Cart('delivery').addProduct({ ...wine, option }, 2)
  const saved = { operation: 'cartSync.update', status: 200 }
  // The update has to be answered before the load starts, or there might be no stored cart to find
  // yet.
  await vi.waitFor(() => expect(backend.requests.at(-1)).toMatchObject(saved))

  const merchantPage = new WidgetEndpoint('Cart', true)
  const cartService = new CartService(merchantPage, { onStoreChange() {} } as never)
  cartService.answerCartCalls()
  // Holding the answer keeps the load of the Providence cart unfinished while the other store
  // opens.
  const answer = backend.faults.holdAnswers('cartSync.get')
  merchantPage.makeCall('loadFromRemote', { merchantId: PROVIDENCE_ID })
  // Makes sure that the load is already under way when Newport opens; otherwise the test could
  // miss the overlap.
  await answer.waitForRequests()
  new SingleStoreCart().onStoreOpened(NEWPORT_ID)
  // Gives whatever the opening sets off 50 ms to take effect before the held answer arrives.
  await new Promise(resolve => setTimeout(resolve, 50))
  answer.releaseAll()
  const storedCart = { merchant_id: PROVIDENCE_ID, products: [{ quantity: 2 }] }
  await vi.waitFor(() => expect(cartService.content).toMatchObject(storedCart))
})
