// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import * as cookies from '../../bridge/page/own-cookies'
import { provideWebStorage } from '../../bridge/web-storage-provider'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { productOf } from '../../client/records/product'
import { cartSender, wholeCartUpdate } from '../../models/cart-sender'
import { CartService } from './cart-service'

// The pages of these tests follow each other. They aren't open at the same time, in several tabs.
vi.stubGlobal('BroadcastChannel', undefined)
provideWebStorage()
const backend = await startTestBackend()
afterAll(() => backend.close())
// All tests share one backend, so a cart that one test has stored there would otherwise be merged
// into the first page of the next test.
beforeEach(() => orvix().cartSync.update(PROVIDENCE_ID, [], []))
afterEach(() => {
  backend.faults.heal()
  vi.restoreAllMocks()
  cartSender().switchShopper()
  localStorage.clear()
})

/**
 * The callbacks hold only `onStoreChange`, which `load` and `setMerchant` need; `as never` gets
 * the incomplete object past the type check. Each new `CartService` also sets its own handlers on
 * `cartSender()`, in place of those of the page before.
 */
const createCart = () =>
  new CartService(new WidgetEndpoint('Cart', true), { onStoreChange() {} } as never)

/** Opens a page with a cart, and waits until the backend's and the browser's copy of the cart have loaded. */
async function openPage() {
  const cartService = createCart()
  cartService.load(PROVIDENCE_ID)
  // `load` sets `pendingLoad` before it returns. The promise also settles after
  // `LOADING_TIMEOUT_MS`, so on its own it doesn't prove that the backend's copy has arrived.
  await cartService.pendingLoad
  return cartService
}

/**
 * The key is spelled out here and must match the one under which the cart is stored. With another
 * key, the checks for `false` would pass without testing anything.
 */
const hasCartInBrowser = () => Object.keys(localStorage).includes(`pellmora-cart ${PROVIDENCE_ID}`)

/**
 * Gives one number per line of the cart, not a sum: two wines with 2 and 3 bottles give `[2, 3]`.
 */
const quantitiesIn = ({ cart }: CartService) => cart.getProductsList().map(line => line.quantity)

async function wine(id = 'vellorotta-barbera') {
  const found = await orvix()
    .merchants.search(PROVIDENCE_ID, { ids: [id] })
    .on()
  const record = productOf(found.data!.products![0]!)
  // The cart takes the store from `option.merchant_id`, so the record needs an `option` of its
  // own, here the first one of the first merchant.
  return { ...record, option: record.merchants![0]!.product_options![0]! }
}

test('the next page saves a change of the cart that the backend failed to save', async () => {
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(true)
  cartSender().switchShopper('june')
  const cartService = await openPage()
  // Breaks only after the page has loaded, so that loading succeeds and just the saving fails.
  backend.faults.break('cartSync.update', 503)
  await cartService.add({ product: await wine(), quantity: 2 })
  // Without this wait, `heal` could come before the request, and the first attempt would succeed.
  await vi.waitFor(() => expect(backend.requests.at(-1)?.status).toBe(503))
  backend.faults.heal()
  expect(quantitiesIn(await openPage())).toEqual([2])
  // The copy in the browser goes away once the backend has the cart, so the request below can't
  // come too early.
  await vi.waitFor(() => expect(hasCartInBrowser()).toBe(false))
  const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
  expect(data?.cart?.items).toMatchObject([{ quantity: 2 }])
})

test('a late change joins what another device has stored, also while another store’s cart is shown', async () => {
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(true)
  cartSender().switchShopper('june')
  const cartService = await openPage()
  const product = await wine()
  await cartService.add({ product, quantity: 1 })
  await vi.waitFor(() => expect(hasCartInBrowser()).toBe(false))
  backend.faults.break('cartSync.update', 503)
  // `add` sets the quantity instead of raising it: the line now has 2 bottles, while the backend
  // still has 1.
  await cartService.add({ product, quantity: 2 })
  await vi.waitFor(() => expect(backend.requests.at(-1)?.status).toBe(503))
  cartService.setMerchant(NEWPORT_ID)
  backend.faults.heal()
  const { id: product_id, option } = await wine('torrebruna-crianza')
  const line = { product_id, option_id: option.option_id, quantity: 3, product_modifiers: [] }
  // Writes straight through the client, past `cartSender()`, as another device would: this page
  // learns nothing of the 3 bottles.
  await orvix().cartSync.update(PROVIDENCE_ID, [{ ...line, action: 'addProduct' }], [line])
  const later = Date.now() + 20_000
  vi.spyOn(Date, 'now').mockReturnValue(later)
  const storedUnits = async () => {
    const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
    return data?.cart?.items?.map(({ quantity }) => quantity).sort()
  }
  // The 2 come from the late change, the 3 from the other device. If the late cart simply replaced
  // the stored one, only `[2]` would be left. Waiting may take 10 seconds, hence the test's own
  // limit of 20.
  await vi.waitFor(async () => expect(await storedUnits()).toEqual([2, 3]), 10_000)
}, 20_000)

test('a cart that a page could not send is not sent when the shopper goes back to that page', async () => {
  cartSender().switchShopper('june')
  const cartService = await openPage()
  const product = await wine()
  await cartService.add({ product, quantity: 1 })
  backend.faults.break('cartSync.update', 503)
  await cartService.remove(product)
  await vi.waitFor(() => expect(backend.requests.at(-1)?.status).toBe(503))
  cartService.setMerchant(NEWPORT_ID)
  backend.faults.heal()
  // Makes sure that something is still unsent. Otherwise the wait after `catchUp` would succeed
  // even if nothing had been cancelled.
  expect(cartSender().hasAnyUnsavedChanges).toBe(true)
  cartService.catchUp()
  // A repetition would come after 3 seconds.
  await vi.waitFor(() => expect(cartSender().hasAnyUnsavedChanges).toBe(false), 2_000)
  cartService.setShopper()
})

test('a shopper who signs in does not get the previous shopper’s bottles', async () => {
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(true)
  const cartService = await openPage()
  cartService.setShopper('june')
  await cartService.add({ product: await wine(), quantity: 2 })
  // The sign-out remembers that 2 of the bottles on the screen are June's.
  cartService.setShopper()
  await cartService.add({ product: await wine(), quantity: 3 })
  const nextCartService = await openPage()
  expect(quantitiesIn(nextCartService)).toEqual([3])
  // Opened before Ada signs in, this page has `deviceCarts` of its own, and serves below as the
  // earlier page to which she returns.
  const { cart, deviceCarts } = await openPage()
  nextCartService.setShopper('ada')
  // Of the 3 bottles, 2 were in the cart when June signed out, so Ada gets 3 − 2 = 1.
  expect(quantitiesIn(nextCartService)).toEqual([1])

  // Once Ada's account has the cart, the browser's copy is removed. If Ada then goes back to an earlier page, June's
  // bottles must not be taken out a second time.
  nextCartService.deviceCarts.remove(PROVIDENCE_ID)
  await deviceCarts.findNewerCopy(PROVIDENCE_ID)(() => cart)
  expect(deviceCarts.signedOutShopper).toBeUndefined()
})

test('a guest’s tab that has missed a change of another tab keeps it, also with its own next change', async () => {
  const staleTab = await openPage()
  staleTab.setShopper()
  const [barbera, crianza] = [await wine(), await wine('torrebruna-crianza')]
  await staleTab.add({ product: barbera, quantity: 3 })
  const otherTab = await openPage()
  await otherTab.add({ product: barbera, quantity: 2 })
  await otherTab.add({ product: crianza, quantity: 5 })
  const later = performance.now() + 20_000
  // 20 seconds exceed `CART_FRESH_MS`, so the next `remove` first merges the newest copy. From
  // here on the clock stands still, so the cart doesn't grow old again.
  vi.spyOn(performance, 'now').mockImplementation(() => later)
  await staleTab.remove(barbera)
  await staleTab.pendingLoad
  // The 5 bottles come from the other tab. The removed wine must not return, although that tab had
  // stored 2 of it.
  expect(quantitiesIn(staleTab)).toEqual([5])
  // This tab opens before the change to 6 and isn't told of it. When it leaves the store, its
  // older cart must not replace the newer copy in the browser.
  const idleTab = await openPage()
  await staleTab.add({ product: crianza, quantity: 6 })
  idleTab.setMerchant(NEWPORT_ID)
  expect(quantitiesIn(await openPage())).toEqual([6])
})

/** Returns the cart of a signed-in shopper who has left the page before its bottles were sent. */
async function leaveUnsentBottles() {
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(true)
  cartSender().switchShopper('june')
  const product = await wine()
  // While the stored cart can't be loaded, the cart isn't sent, so the bottles exist only in this
  // browser.
  backend.faults.break('cartSync.get', 503)
  const page = createCart()
  page.load(PROVIDENCE_ID)
  await page.add({ product, quantity: 2 })
  await page.deviceCarts.restoreOnce(PROVIDENCE_ID, () => page.cart)
  // Lets promise callbacks that are already waiting run first, such as the one that updates the
  // browser's copy after restoring.
  await new Promise(resolve => setTimeout(resolve))
  page.cart.storedCartSync.latestLoad.ignorePending()
  return page.cart
}

test('a bottle counts once on the next page if another tab has sent it since this tab stored it', async () => {
  const items = (await leaveUnsentBottles()).getCartItems()
  backend.faults.heal()
  // Takes over the handlers of `cartSender()`, so that the sending below is reported to this cart
  // and not to the page that was left.
  createCart()
  await cartSender().send(PROVIDENCE_ID, wholeCartUpdate(items[0]!, items))
  // The browser's copy and the backend both have the same 2 bottles. Adding them up would give 4.
  expect(quantitiesIn(await openPage())).toEqual([2])
  await vi.waitFor(() => expect(hasCartInBrowser()).toBe(false))
})

test('a tab that takes over a shopper’s cart from the browser does not replace the copy there', async () => {
  const openTab = createCart()
  // Sets the store without `load`, so that nothing is merged before `catchUp`, which does nothing
  // about the cart of a page without a store.
  openTab.storeId = PROVIDENCE_ID
  await leaveUnsentBottles()
  const copy = localStorage.getItem(`pellmora-cart ${PROVIDENCE_ID}`)
  openTab.catchUp()
  await vi.waitFor(() => expect(quantitiesIn(openTab)).toEqual([2]))
  await new Promise(resolve => setTimeout(resolve))
  expect(localStorage.getItem(`pellmora-cart ${PROVIDENCE_ID}`)).toBe(copy)
  openTab.cart.storedCartSync.latestLoad.ignorePending()
})

test('a bottle that was added after the login had expired stays in the cart at the next sign-in', async () => {
  const cartService = await openPage()
  cartService.setShopper('june')
  await cartService.add({ product: await wine(), quantity: 1 })
  // A save that was still under way could otherwise put the bottle back after the account's cart
  // has been emptied.
  await cartService.waitUntilSaved()
  // The backend has put the bottle into a guest's cart, so the cart of June's account is empty.
  await orvix().cartSync.update(PROVIDENCE_ID, [], [])
  cartService.setShopper()
  // The same shopper returns, so nothing is deducted as it is for Ada above, and the 1 bottle
  // stays.
  cartService.setShopper('june')
  cartService.load(PROVIDENCE_ID)
  await cartService.pendingLoad
  expect(quantitiesIn(cartService)).toEqual([1])
})

test('if the browser blocks our cookies, a guest still finds the same cart on the next page', async () => {
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(false)
  const cartService = await openPage()
  await cartService.add({ product: await wine(), quantity: 3 })
  await vi.waitFor(() => expect(backend.requests.at(-1)?.operation).toBe('cartSync.update'))
  // Starts without the guest's cart, so the 3 bottles on the next page can only come from the
  // browser.
  const backendWithoutCart = await startTestBackend()
  const nextCartService = await openPage()
  expect(quantitiesIn(nextCartService)).toEqual([3])
  // When the shopper goes on to another store, the browser keeps the cart of the first store. An order at the
  // first store removes that cart.
  nextCartService.setMerchant(NEWPORT_ID)
  expect(hasCartInBrowser()).toBe(true)
  nextCartService.deviceCarts.remove(PROVIDENCE_ID)
  await vi.waitFor(() => expect(hasCartInBrowser()).toBe(false))
  await backendWithoutCart.close()
})
