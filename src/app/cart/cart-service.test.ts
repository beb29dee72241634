// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { provideWebStorage } from '../../bridge/web-storage-provider'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { type ProductRecord, productOf } from '../../client/records/product'
import { storage } from '../../common/storage-service'
import { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { CartStore } from '../../models/cart-store'
import { Customer } from '../../models/customer'
import { rememberShopper } from '../../models/recognized-shopper'
import { CartService } from './cart-service'
import { catchUpOnWayBack } from './catch-up-on-way-back'

provideWebStorage()
/**
 * One backend serves all tests of this file, so a stored cart outlives its test unless it is
 * emptied.
 */
const backend = await startTestBackend()
afterAll(() => backend.close())
beforeEach(async () => {
  // The carts of earlier tests aren't open in other tabs.
  vi.stubGlobal('BroadcastChannel', undefined)
  // Removes what an earlier test left in the browser, such as the copy of a cart or the mark of a
  // sign-out.
  localStorage.clear()
  cartSender().switchShopper('june')
  // Without this, the stored lines of the test before would be counted by `storedQuantities`.
  await orvix().cartSync.update(PROVIDENCE_ID, [], [])
})

/**
 * Looks the product up at the backend and sets the first option of its first merchant as `option`.
 * The cart takes the store's id from there, too.
 */
async function wineOf(id: string): Promise<ProductRecord> {
  const found = await orvix()
    .merchants.search(PROVIDENCE_ID, { ids: [id] })
    .on()
  const record = productOf(found.data!.products![0]!)
  return { ...record, option: record.merchants![0]!.product_options![0]! }
}

/**
 * Answers undefined, not an empty list, if there is no stored cart. A comparison with a list then
 * fails, and `vi.waitFor` tries again.
 */
async function storedQuantities() {
  const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
  return data?.cart?.items?.map(({ quantity }) => quantity)
}

/**
 * Stores a cart at the backend, and waits until it is there: carts of earlier tests may still arrive first.
 */
async function saveCart(product: ProductRecord, quantity: number) {
  // This cart is separate from the one of the service in a test, so it acts like another device of
  // the same shopper.
  new Cart('delivery').addProduct(product, quantity)
  await vi.waitFor(async () => expect(await storedQuantities()).toEqual([quantity]))
}

test('bottles that are added while the stored cart loads join the stored ones', async () => {
  const wine = await wineOf('vellorotta-barbera')
  await saveCart(wine, 3)

  const merchantPage = new WidgetEndpoint('Cart', true)
  const cartService = new CartService(merchantPage, { onStoreChange() {} } as never)
  const cartStore = new CartStore()
  cartService.answerCartCalls()
  // Set up before the load is asked for, so that the stored cart can't arrive ahead of the taps.
  const answer = backend.faults.holdAnswers('cartSync.get')
  merchantPage.makeCall('loadFromRemote', { merchantId: PROVIDENCE_ID })
  // From here on it is certain that the load has begun, and that both taps fall into it.
  await answer.waitForRequests()
  cartStore.increaseQuantity(wine)
  cartStore.increaseQuantity(wine)
  // The shopper sees both bottles while the stored cart is still loading.
  await vi.waitFor(() => expect(cartStore.quantityInCart(wine)).toBe(2))
  answer.releaseAll()
  // The 3 stored bottles and the 2 new ones make 5. If one line replaced the other, it would be 3
  // or 2.
  await vi.waitFor(() => expect(cartStore.quantityInCart(wine)).toBe(5))
  // This answer comes after the answers to both taps, because calls are answered in their order.
  await merchantPage.makeCall('getCartContent')
  // One more tap shows that the store counts on from the merged 5, and not from the 2 it had
  // before.
  cartStore.increaseQuantity(wine)
  await vi.waitFor(() => expect(cartStore.quantityInCart(wine)).toBe(6))
})

test('a change of the cart in one tab reaches the other tab', async () => {
  // Brings back the real BroadcastChannel, which the setup before each test has taken away. The
  // two carts here reach each other through it.
  vi.unstubAllGlobals()
  const wines = await Promise.all(['vellorotta-barbera', 'torrebruna-crianza'].map(wineOf))
  const merchantPage = new WidgetEndpoint('Cart', true)
  const tabs = [1, 2].map(() => new CartService(merchantPage, { onStoreChange() {} } as never))
  const bottles = () => tabs.map(({ cart }) => cart.getProductsList().map(line => line.quantity))
  // A third listener on the same channel proves that the message went out. Without it, the empty
  // second cart could just mean that nothing had been sent yet.
  const observer = new BroadcastChannel('pellmora-cart')
  const sent = new Promise(resolve => {
    observer.onmessage = resolve
  })
  await tabs[0]!.add({ product: wines[0]!, quantity: 2 })
  await sent
  observer.close()
  // The second tab ignores the change, because its cart belongs to no store yet.
  expect(bottles()).toEqual([[2], []])
  // The second cart is still empty, so this line starts with 1. Its store is now known, and the 2
  // stored bottles join it: both tabs come to 3.
  await tabs[1]!.add({ product: wines[0]!, quantity: 1 })
  await vi.waitFor(() => expect(bottles()).toEqual([[3], [3]]))
  await tabs[1]!.add({ product: wines[1]!, quantity: 1 })
  await vi.waitFor(() =>
    expect(bottles()).toEqual([
      [3, 1],
      [3, 1],
    ]),
  )
  await tabs[0]!.remove(wines[0]!)
  await vi.waitFor(() => expect(bottles()).toEqual([[1], [1]]))
})

test('a guest’s bottles get into the new account once the account’s cart has loaded', async () => {
  // Without an id nobody is signed in, so the bottles are stored as a guest's.
  cartSender().switchShopper()
  const cart = new Cart('delivery')
  cart.addProduct(await wineOf('vellorotta-barbera'), 2)
  await vi.waitFor(async () => expect(await storedQuantities()).toEqual([2]))
  await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // The new account has a stored cart of its own, still without the guest's bottles. This check
  // makes sure that the last one doesn't succeed just by reading the guest's cart.
  expect(await storedQuantities()).not.toEqual([2])
  // The cart object still holds the 2 bottles. Loading merges it with the account's cart, and what
  // was missing there is then saved.
  await cart.loadFromRemote(PROVIDENCE_ID)
  await vi.waitFor(async () => expect(await storedQuantities()).toEqual([2]))
})

test('a gift stays a gift when the shopper changes to pick-up', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  await cartService.add({ product: await wineOf('vellorotta-barbera') })
  Object.assign(cartService.cart, { is_a_gift: true, gift_name: 'Rose' })
  cartService.setOfferType('pick_up')
  // Reads the cart from the service again, because a change of the offer type replaces the object.
  // A reference from before would still show the old cart.
  expect(cartService.cart).toMatchObject({
    offer_type: 'pick_up',
    is_a_gift: true,
    gift_name: 'Rose',
  })
})

test('the first bottle at another store joins the cart that the shopper left there', async () => {
  const [storedWine, wine] = await Promise.all(
    ['vellorotta-barbera', 'torrebruna-crianza'].map(wineOf),
  )
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  await saveCart(storedWine!, 2)
  cartService.setMerchant(PROVIDENCE_ID)
  expect(cartService.cart.isCartEmpty()).toBe(true)
  // This first change makes the service load what is stored at the store, so the 2 bottles from
  // before appear beside the new one.
  await cartService.add({ product: wine!, quantity: 1 })
  const lines = () => cartService.cart.getProductsList().map(({ id, quantity }) => [id, quantity])
  const both = [
    [storedWine!.id, 2],
    [wine!.id, 1],
  ]
  // The order of the two lines doesn't matter here, so the check accepts either.
  await vi.waitFor(() => expect(lines()).toEqual(expect.arrayContaining(both)))
})

test('the next shopper does not get the bottles of a shopper who has signed out', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  const addBottles = (id: string, quantity: number) =>
    cartService.tryToAdd({
      product: { id, option: { option_id: id, merchant_id: 'a', price: 40 } },
      quantity,
    })
  const bottles = () => cartService.cart.getProductsList().map(({ id, quantity }) => [id, quantity])
  cartService.setShopper('ada')
  await addBottles('cava', 2)
  cartService.cart.gift_name = 'Rose'
  cartService.setShopper()
  // The quantity is the new total of the line, not an amount to add. The cava goes from 2 to 3, so
  // just 1 bottle was put in after the sign-out.
  await addBottles('cava', 3)
  await addBottles('rioja', 1)
  cartService.setShopper('june')
  // What the former shopper left is taken off: 3 - 2 = 1 cava. The rioja came after the sign-out
  // and stays whole.
  expect(bottles()).toEqual([
    ['cava', 1],
    ['rioja', 1],
  ])
  expect(cartService.cart.gift_name).toBe('')
  // The same shopper signs in again, and the cart is unchanged.
  cartService.setShopper()
  cartService.setShopper('june')
  expect(bottles()).toHaveLength(2)
})

test('on the way back to a page its cart catches up, but not after a sign-out', async () => {
  const catchUp = vi.fn()
  catchUpOnWayBack({ catchUp } as never)
  // With `persisted` set, the event says that the page comes back from the browser's back/forward
  // cache, with its scripts in the state in which they were left.
  const goBack = () => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  goBack()
  // Shows first that a return does lead to a call. Otherwise the unchanged count at the end would
  // prove nothing.
  await vi.waitFor(() => expect(catchUp).toHaveBeenCalledTimes(1))
  localStorage.setItem('pellmora-signed-out', 'now')
  goBack()
  // Answered after the request of `catchUpOnWayBack`, which looks for a sign-out.
  await storage().fetch('any')
  // One more turn of the event loop lets the code run that waited for the answer about the
  // sign-out. A second call would have been counted by then.
  await new Promise(resolve => setTimeout(resolve))
  expect(catchUp).toHaveBeenCalledTimes(1)
})

test('a sign-out removes the bottles from the browser that the backend does not have yet', async ({
  onTestFinished,
}) => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  // While the update has no answer, the bottles don't count as saved, and the browser keeps its
  // copy of them.
  backend.faults.holdAnswers('cartSync.update')
  // Runs even if a check fails. Later tests use the same backend and would wait for its answers.
  onTestFinished(() => backend.faults.heal())
  const copy = () => localStorage.getItem(`pellmora-cart ${PROVIDENCE_ID}`)
  cartService.setShopper('june')
  await cartService.add({ product: await wineOf('vellorotta-barbera'), quantity: 2 })
  // The copy has to be there first. Without this wait, the check for null at the end would also
  // succeed if nothing had ever been written.
  await vi.waitFor(() => expect(copy()).toContain('vellorotta-barbera'))
  cartService.setShopper()
  await vi.waitFor(() => expect(copy()).toBeNull())
})

test('a guest’s cart that the backend still has does not return after a sign-out', async () => {
  rememberShopper('')
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  cartService.setShopper()
  cartService.load(PROVIDENCE_ID)
  await cartService.add({ product: await wineOf('vellorotta-barbera'), quantity: 1 })
  // The guest's bottle has to be at the backend before the sign-in, because this stored cart is
  // the one that could return.
  await vi.waitFor(async () => expect(await storedQuantities()).toEqual([1]))
  // The account's cart is empty: the bottle was ordered.
  rememberShopper('june')
  cartService.setShopper('june')
  cartService.cart.clear()
  rememberShopper('')
  cartService.setShopper()
  cartService.load(PROVIDENCE_ID)
  // The load is what would bring the bottle back, so the cart is checked only after it has
  // settled.
  await cartService.pendingLoad
  expect(cartService.cart.isCartEmpty()).toBe(true)
})

test('a sign-out waits until the last change of the cart is saved', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  cartService.load(PROVIDENCE_ID)
  // Once the load is over, only the held update below can keep the sign-out waiting.
  await cartService.pendingLoad
  const answer = backend.faults.holdAnswers('cartSync.update')
  await cartService.add({ product: await wineOf('vellorotta-barbera'), quantity: 4 })
  // A promise can't be asked whether it has settled, so this flag records it.
  let isSaved = false
  const saved = cartService.waitUntilSaved().then(() => {
    isSaved = true
  })
  await answer.waitForRequests()
  // The request has arrived, but its answer is held back: the change isn't saved yet from the
  // browser's point of view.
  expect(isSaved).toBe(false)
  answer.releaseAll()
  await saved
  expect(await storedQuantities()).toContain(4)
})

test('the first bottle joins the stored cart even if the merchant’s page has not set a store', async () => {
  const [storedWine, first] = await Promise.all(
    ['vellorotta-barbera', 'torrebruna-crianza'].map(wineOf),
  )
  await saveCart(storedWine!, 3)
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  // Neither `load` nor `setMerchant` came before this, so the store is known only from the
  // product's option.
  await cartService.add({ product: first!, quantity: 1 })
  // Sorted, because the order of the lines doesn't matter. The default sort compares numbers as
  // text, which gives the right order for single digits.
  await vi.waitFor(async () => expect((await storedQuantities())?.sort()).toEqual([1, 3]))
})

test('the first product decides the cart’s store, and joins what is stored there', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  const [storedWine, wine] = await Promise.all(
    ['vellorotta-barbera', 'torrebruna-crianza'].map(wineOf),
  )
  await saveCart(storedWine!, 2)
  // Ties the empty cart to Newport, while the product that follows is sold by Providence.
  cartService.load(NEWPORT_ID)
  await cartService.pendingLoad
  await cartService.add({ product: wine!, quantity: 1 })
  await vi.waitFor(async () => expect((await storedQuantities())?.sort()).toEqual([1, 2]))
  // An empty cart moves to the store of the first product that it accepts.
  expect(cartService.storeId).toBe(PROVIDENCE_ID)
})

test('a product that is refused does not change the store of an empty cart', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  const wine = await wineOf('vellorotta-barbera')
  cartService.setMerchant(NEWPORT_ID)
  // The quantity is far too high, so the cart refuses the product. The promise still resolves, and
  // the store can be checked right after it.
  await cartService.add({ product: wine, quantity: 100_000 })
  expect(cartService.storeId).toBe(NEWPORT_ID)
})

test('a refused product of another store does not bring back a cart that the page has cleared', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  await saveCart(await wineOf('vellorotta-barbera'), 2)
  cartService.load(PROVIDENCE_ID)
  // The stored bottles have to be in the cart before it is cleared. Otherwise the load could put
  // them in afterwards.
  await vi.waitFor(() => expect(cartService.cart.isCartEmpty()).toBe(false))
  cartService.cart.clear()
  // The `quantity` in the option is the stock, the outer one is how many are wanted. So a stock of
  // 0 is refused, and a stock of 6 is enough for 1 bottle.
  const bottle = (id: string, quantity: number) => ({
    product: { id, option: { option_id: id, merchant_id: NEWPORT_ID, price: 40, quantity } },
    quantity: 1,
  })
  expect(await cartService.tryToAdd(bottle('cava', 0))).toMatchObject({ name: 'OutOfStockError' })
  // If the refused product had started a load of the Providence cart, its bottles would be back by
  // now, and the rioja could not be the only line.
  await cartService.pendingLoad
  expect(await cartService.tryToAdd(bottle('rioja', 6))).toBeUndefined()
  expect(cartService.content).toMatchObject({
    merchant_id: NEWPORT_ID,
    products: [{ id: 'rioja' }],
  })
})

test('a cart with products stays at their store when another store’s cart is to be loaded', async () => {
  const cartService = new CartService(new WidgetEndpoint('Cart', true), {
    onStoreChange() {},
  } as never)
  const [storedWine, wine] = await Promise.all(
    ['vellorotta-barbera', 'torrebruna-crianza'].map(wineOf),
  )
  await cartService.add({ product: wine!, quantity: 1 })
  // This save has to be over before the other device writes. If it came later, it could replace
  // the other cart.
  await vi.waitFor(async () => expect(await storedQuantities()).toEqual([1]))
  // Another device replaces the stored cart.
  await saveCart(storedWine!, 2)
  // The cart holds a bottle from Providence, so this call must not move it to Newport.
  cartService.load(NEWPORT_ID)
  await cartService.pendingLoad
  await cartService.add({ product: wine!, quantity: 3 })
  // The line of 1 bottle now has 3, and the 2 bottles from the other device are still there. A
  // cart that had moved to Newport would have left Providence at 2 alone.
  await vi.waitFor(async () => expect((await storedQuantities())?.sort()).toEqual([2, 3]))
})
