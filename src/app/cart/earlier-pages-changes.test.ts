// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { CartCallQueue } from '../../bridge/outer-page/cart-queue'
import { keepCartChangesForNextPage } from '../../bridge/outer-page/keep-cart-changes'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { provideWebStorage } from '../../bridge/web-storage-provider'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { type ProductRecord, productOf } from '../../client/records/product'
import { cartSender } from '../../models/cart-sender'
import { CartStore } from '../../models/cart-store'
import { CartService } from './cart-service'
import { EarlierPagesChanges } from './earlier-pages-changes'

provideWebStorage()
keepCartChangesForNextPage()
let backend = await startTestBackend()
// The backend started above serves the bottle searches below, which run while the module loads and
// so before this hook.
beforeEach(async () => {
  await backend.close()
  backend = await startTestBackend()
})
afterAll(() => backend.close())
afterEach(() => {
  // One case below sets the clock a day ahead. Without this, later tests would keep that date.
  vi.useRealTimers()
  cartSender().switchShopper()
  localStorage.clear()
})

async function findBottle(id: string, storeId = PROVIDENCE_ID): Promise<ProductRecord> {
  const found = await orvix()
    .merchants.search(storeId, { ids: [id] })
    .on()
  const product = productOf(found.data!.products![0]!)
  // `EarlierPagesChanges` picks the store by `option.merchant_id` and merges requests by
  // `option.option_id`, so each bottle needs its option here.
  return { ...product, option: product.merchants![0]!.product_options![0]! }
}
const barolo = await findBottle('vellorotta-barolo')
const rioja = await findBottle('torrebruna-crianza')
const vermentino = await findBottle('verenna-vermentino')
const newportsRioja = await findBottle('torrebruna-crianza', NEWPORT_ID)

/** Leaves a page on which neither the merchant's own calls nor a `CartStore` have reached a cart. */
function leavePage(...calls: [name: string, argument: object][]) {
  const queue = new CartCallQueue({ contentWindow: null } as never)
  for (const [name, inner_data] of calls)
    queue.takes({ type: `pellmora:Cart_${name}_request`, data: { inner_data } })
  pellmoraWidget.cartMail = queue
  // Listeners have run when `dispatchEvent` returns, so the queue must be set before it and can be
  // taken away right after.
  dispatchEvent(new Event('pagehide'))
  pellmoraWidget.cartMail = undefined
}

function openCart() {
  const host = { onStoreChange() {} }
  const cartService = new CartService(new WidgetEndpoint('Cart', true), host as never)
  // A new instance has an empty `lastApplied`, as on a new page, so across carts only the removal
  // from storage prevents a second application.
  cartService.earlierPagesChanges = new EarlierPagesChanges()
  return cartService
}

/**
 * The default is evaluated at each call and opens a new cart. Pass a service to load again on the
 * same page.
 */
async function contentOfNextCart(storeId = PROVIDENCE_ID, cartService = openCart()) {
  cartService.load(storeId)
  await cartService.pendingLoad
  return cartService.cart.getProductsList().map(({ id, quantity }) => `${quantity} ${id}`)
}

test('what shoppers change before the cart has started is in the next page’s cart, once', async () => {
  const cartStore = new CartStore()
  cartStore.increaseQuantity(barolo)
  cartStore.increaseQuantity(barolo)
  leavePage(
    ['loadFromRemote', { merchantId: PROVIDENCE_ID }],
    ['addToCart', { product: rioja, quantity: 3 }],
    ['addToCart', { product: vermentino, quantity: 1 }],
    ['removeFromCart', vermentino],
    ['addToCart', { product: newportsRioja, quantity: 1 }],
  )
  // The browser can show the same page again, and the shopper can leave it again.
  leavePage()
  leavePage(['addToCart', { product: rioja, quantity: 1 }])
  const cartService = openCart()
  // A merchant's page and its elements can both ask for the stored cart.
  cartService.load(PROVIDENCE_ID)
  // Within a page the last request for a bottle counts, so the vermentino ends at 0 and the barolo
  // at 2. Across pages quantities add up: 3 + 1 = 4 of the rioja.
  expect(await contentOfNextCart(PROVIDENCE_ID, cartService)).toEqual([
    '4 torrebruna-crianza',
    '2 vellorotta-barolo',
  ])
  // If a further load applied the changes again, there would be 8 and 4 bottles.
  expect(await contentOfNextCart(PROVIDENCE_ID, cartService)).toEqual([
    '4 torrebruna-crianza',
    '2 vellorotta-barolo',
  ])
  // Loading the first store has written this store's request back to storage, where a new cart now
  // finds it.
  expect(await contentOfNextCart(NEWPORT_ID)).toEqual(['1 torrebruna-crianza'])
  expect(localStorage.getItem('pellmora-cart-changes')).toBeNull()
})

test.each([
  ['the shopper comes back on another day', () => void vi.setSystemTime(Date.now() + 86_400_000)],
  [
    'the shopper signs out',
    async () => {
      const cartService = openCart()
      cartService.setShopper('june')
      cartService.setShopper()
      // Signing out removes the changes in the background, so the test has to wait for the empty
      // storage.
      await vi.waitFor(() => expect(localStorage).toHaveLength(0))
    },
  ],
  ['a script replaces them', () => localStorage.setItem('pellmora-cart-changes', '{"calls":1}\n[')],
])('they are gone if %s', async (_, happen) => {
  leavePage(['addToCart', { product: rioja, quantity: 1 }])
  // A day exceeds `EXPIRY_MS`, which is an hour. In the script's text, the first line has no
  // `leftAt`, so its age is NaN and doesn't count as fresh, and the second line isn't valid JSON.
  // `parsePage` returns nothing for either.
  await happen()
  expect(await contentOfNextCart()).toEqual([])
})
