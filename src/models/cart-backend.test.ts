import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { orvix } from '../client/orvix'
import { type ProductRecord, productOf } from '../client/records/product'
import { Cart } from './cart'
import { cartSender, wholeCartUpdate } from './cart-sender'
import { Customer } from './customer'

let backend: Backend
let cart: Cart
beforeEach(async () => {
  // Months count from 0, so this fixed clock stands at 7 March 2024, 14:30 local time.
  backend = await startTestBackend({ now: () => new Date(2024, 2, 7, 14, 30) })
  cart = new Cart('delivery')
})
afterEach(async () => {
  // The spies go first, so that the rest of the cleanup runs with the sender's real methods.
  vi.restoreAllMocks()
  cartSender().switchShopper()
  await backend.close()
  // Cart updates without an answer are sent again. Without this wait, the next test's backend would get them.
  await cartSender().waitForAnswers()
  cartSender().switchShopper()
})

/** The product with its first option chosen, as on its page. */
async function product(id: string, merchant = PROVIDENCE_ID): Promise<ProductRecord> {
  const { data } = await orvix()
    .merchants.search(merchant, { ids: [id] })
    .on()
  const record = productOf(data!.products![0]!)
  // The option is the same object as in `record.merchants`, not a copy, so add-ons that a test
  // sets on it show in both places.
  return { ...record, option: record.merchants![0]!.product_options![0]! }
}

/** Waits until the backend has answered this many cart updates since the start of the test. */
const waitForCartUpdates = (count: number) =>
  vi.waitFor(() => {
    // The backend is new in each test, so the count starts at 0. It must match exactly: once 3
    // updates are answered, a wait for 2 can no longer succeed.
    const answered = backend.requests.filter(
      ({ operation, status }) => operation === 'cartSync.update' && status,
    )
    expect(answered).toHaveLength(count)
  })
/**
 * Call this before the change can happen, because the listener is only in place from then on.
 */
const waitForChange = (cart: Cart) => new Promise(resolve => cart.onChange(resolve))
const content = (cart: Cart) => cart.getProductsList().map(line => `${line.quantity} ${line.id}`)

const home = { street_address: '1 Elm St', city: 'Providence', state: 'RI', zipcode: '02903' }

test('the next visit has the same cart, with its add-ons at their current fees', async () => {
  const wine = await product('vellorotta-barbera')
  const [wrap] = wine.option!.product_modifiers!
  // The cart is stored with a fee of 1, while the backend asks 4 for this add-on. The spread
  // leaves `wrap` itself untouched, so the comparison at the end expects the backend's fee.
  wine.option!.selected_product_modifiers = [{ ...wrap!, fee: 1 }]
  cart.addProduct(wine, 3)
  await waitForCartUpdates(1)

  const next = new Cart('pick_up')
  next.addProduct(await product('vellorotta-barolo'), 1, true)
  next.loadFromRemote(PROVIDENCE_ID)
  await waitForChange(next)
  expect(content(next)).toEqual(['1 vellorotta-barolo', '3 vellorotta-barbera'])
  expect(next.getProduct(wine)!.option.selected_product_modifiers).toEqual([wrap])
})

test('add-ons that are chosen while the stored cart is loading are stored, too', async () => {
  const wine = await product('vellorotta-barbera')
  cart.addProduct(wine, 3)
  await waitForCartUpdates(1)
  // Holding this answer keeps the load open, so that the removal and the new addition both fall
  // between its request and its answer.
  const answer = backend.faults.holdAnswers('cartSync.get')
  cart.loadFromRemote(PROVIDENCE_ID)
  await answer.waitForRequests()
  // To change add-ons, the product's page removes the product and adds it again.
  cart.removeProduct(wine)
  wine.option!.selected_product_modifiers = wine.option!.product_modifiers
  cart.addProduct(wine, 3)
  answer.releaseAll()
  // One update is awaited besides the first, though the line was both removed and added during the
  // load.
  await waitForCartUpdates(2)
  const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
  expect(data!.cart!.items![0]).toMatchObject({ quantity: 3, product_modifiers: [{ fee: 4 }] })
})

test('add-ons chosen on another device stay when this device changes the same line', async () => {
  cartSender().switchShopper('june')
  const wine = await product('vellorotta-barbera')
  cart.addProduct(wine, 1)
  await waitForCartUpdates(1)
  const otherDevice = new Cart('delivery')
  await otherDevice.loadFromRemote(PROVIDENCE_ID)
  otherDevice.removeProduct(wine)
  wine.option!.selected_product_modifiers = wine.option!.product_modifiers!.slice(0, 1)
  otherDevice.addProduct(wine, 2)
  await waitForCartUpdates(3)
  const load = cart.loadFromRemote(PROVIDENCE_ID)
  // This falls into the load that has just begun. The cart here shows 1 bottle and the stored one
  // has 2, so the click has to count as one more: 2 + 1 = 3, not 1 + 1 = 2.
  cart.incrementQuantity(wine)
  await load
  await waitForCartUpdates(4)
  const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
  expect(data!.cart!.items).toMatchObject([{ quantity: 3, product_modifiers: [{ fee: 4 }] }])
})

test.each([
  { isStillSignedIn: true, left: [] },
  { isStillSignedIn: false, left: ['1 vellorotta-barbera'] },
])(
  'bottles that the stored cart no longer has leave the cart, unless the login has expired: $isStillSignedIn',
  async ({ isStillSignedIn, left }) => {
    vi.spyOn(cartSender(), 'isStillSignedIn').mockResolvedValue(isStillSignedIn)
    cartSender().switchShopper('june')
    cart.addProduct(await product('vellorotta-barbera'), 1)
    await waitForCartUpdates(1)
    // Either another device has emptied the cart, or this is a guest's cart.
    await orvix().cartSync.update(PROVIDENCE_ID, [], [])
    // While the login holds, an empty stored cart is the shopper's own, so the bottle goes. Once
    // it has expired, the empty cart is a guest's and says nothing about this shopper's bottles,
    // so the bottle stays.
    await cart.loadFromRemote(PROVIDENCE_ID)
    expect(content(cart)).toEqual(left)
  },
)

test('a bottle removed here and then added on another device is in the cart again', async () => {
  const wine = await product('vellorotta-barbera')
  cart.addProduct(wine, 1)
  await waitForCartUpdates(1)
  const next = new Cart('delivery')
  const load = next.loadFromRemote(PROVIDENCE_ID)
  // `next` is still empty here, so the removal concerns a bottle that only the stored cart has. It
  // must take effect when the load ends, and be stored as the second update.
  next.removeProduct(wine)
  await load
  await waitForCartUpdates(2)
  // This goes past the sender, as a change on another device would. The first cart still holds the
  // bottle and supplies the items. The earlier removal must not be applied to the load that
  // follows.
  await orvix().cartSync.update(PROVIDENCE_ID, [], cart.getCartItems())
  await next.loadFromRemote(PROVIDENCE_ID)
  expect(content(next)).toEqual(['1 vellorotta-barbera'])
})

test('bottles added while the backend refuses to load the stored cart do not replace it', async () => {
  cart.addProduct(await product('vellorotta-barbera'), 2)
  await waitForCartUpdates(1)

  const next = new Cart('delivery')
  next.addProduct(await product('vellorotta-barolo'), 1, true)
  backend.faults.refuse('cartSync.get', { result: 1, description: 'Not now.' })
  const load = next.loadFromRemote(PROVIDENCE_ID)
  // Healing before the refusal has been given could let the first attempt succeed. The load has to
  // outlast a refusal and ask again, since it settles with the stored bottles.
  await vi.waitFor(() => expect(backend.requests.at(-1)).toMatchObject({ answer: { result: 1 } }))
  backend.faults.heal()
  await load
  expect(content(next)).toEqual(['1 vellorotta-barolo', '2 vellorotta-barbera'])
})

test.each<[string, (cart: Cart) => unknown, string[]]>([
  ['ignored after the cart was cleared', cart => cart.clear(), []],
  ['ignored after another store’s was requested', cart => cart.loadFromRemote(NEWPORT_ID), []],
  [
    'ignored if the cart now belongs to another store',
    cart => Object.assign(cart, { merchantId: NEWPORT_ID }),
    [],
  ],
  [
    'merged after a change from delivery to pick-up',
    cart => Cart.fromOldCart('pick_up', cart),
    ['2 vellorotta-barbera'],
  ],
])('a stored cart that arrives late is %s', async (_, change, after) => {
  cart.addProduct(await product('vellorotta-barbera'), 2)
  await waitForCartUpdates(1)

  const next = new Cart('delivery')
  const load = next.loadFromRemote(PROVIDENCE_ID)
  // Nothing is awaited since the load began, so the change comes before its answer.
  const changed = change(next)
  await Promise.all([load, changed])
  // `fromOldCart` gives a new cart, which has to receive the late content in place of `next`.
  expect(content(changed instanceof Cart ? changed : next)).toEqual(after)
})

test('a cart moved to another store keeps what the new store sells, at the new store’s prices', async () => {
  const wine = await product('vellorotta-barbera')
  wine.option!.selected_product_modifiers = [wine.option!.product_modifiers![0]!]
  cart.addProduct(wine, 2)
  cart.addProduct(await product('vellorotta-barolo'), 1)
  const { data } = await orvix().checkout.options(
    cart.getCartItems(),
    PROVIDENCE_ID,
    [NEWPORT_ID],
    'delivery',
    '',
  )
  const { items } = data!.carts![0]!
  // The items are those of the new store, so they are refused under the old store's id. The
  // refusal must leave the cart as it was: the next line still finds the old store and 104.97.
  expect(() => cart.loadFromCartItems(PROVIDENCE_ID, items)).toThrow('from one merchant')
  expect([cart.merchantId, cart.getSubTotal()]).toEqual([PROVIDENCE_ID, 104.97])
  cart.loadFromCartItems(NEWPORT_ID, items)
  expect([cart.merchantId, cart.getSubTotal()]).toEqual([NEWPORT_ID, 109.97])
})

test('the cart keeps the totals of the newest request, and none after it is cleared', async () => {
  cart.addProduct(await product('vellorotta-barbera'), 1)
  const answers = backend.faults.holdAnswers('getTotal')
  const one = cart.getTotals({ address: home })
  await answers.waitForRequests(1)
  cart.addProduct(await product('vellorotta-barbera'), 2)
  const two = cart.getTotals({ address: home })
  await answers.waitForRequests(2)
  // The newer request, for 2 bottles, is answered first, and the older one, for 1 bottle, after
  // it. The late answer still reaches its own caller but must not replace the totals in
  // `cart.order`.
  answers.answerRequest(2)
  const { data } = await two
  answers.answerRequest(1)
  // If both answers had the same totals, the next check could not tell which of them the cart
  // kept.
  expect((await one).data).not.toEqual(data)
  expect(cart.order).toMatchObject({ tax: data!.tax, deliveryFee: data!.delivery_fee })

  backend.faults.heal()
  cart.promo_code = 'NO SUCH CODE'
  expect(await cart.getTotals({})).toMatchObject({ description: expect.any(String) })
  // A refused request leaves the last good totals in place.
  expect(cart.order.tax).toBe(data!.tax)

  cart.promo_code = ''
  const late = cart.getTotals({ address: home })
  cart.clear()
  await late
  expect(cart.order.tax).toBeUndefined()
})

test('an order has the products and prices of the cart', async () => {
  const ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // Makes a new object for each order, because an order for pick-up deletes `address` from the
  // object it is given.
  const shopper = (address: object) => ({
    id: ada.id!,
    phone_number: ada.phone_number!,
    address,
    payment_method: { nonce: 'visa-4242-12-2031' },
  })
  const wine = await product('vellorotta-barbera')
  wine.option!.selected_product_modifiers = wine.option!.product_modifiers!.slice(0, 1)
  cart.addProduct(wine, 2)
  expect(() => cart.generateOrder(shopper({ ...home, zipcode: '' }))).toThrow(
    'All address fields must be provided if not pick_up',
  )
  const { data } = await cart.generateOrder(shopper(home), 'app://shop')
  expect(data!.order).toMatchObject({
    type: 'delivery',
    original_subtotal_amount: cart.getSubTotal(),
  })

  const pickupCustomer = shopper(home)
  await Cart.fromOldCart('pick_up', cart).generateOrder(pickupCustomer)
  expect(pickupCustomer).not.toHaveProperty('address')
  // Three orders were tried but only two requests are expected: the one without a zipcode threw
  // before anything was sent.
  const orders = backend.requests.filter(({ operation }) => operation === 'placeOrder')
  expect(orders).toMatchObject([
    { answer: { result: 0 }, parameters: { customer_id: ada.id, origin_url: 'app://shop' } },
    { answer: { result: 0 }, parameters: { customer: { id: ada.id } } },
  ])
})

test('a cart update that arrives late does not bring back ordered bottles', async () => {
  const ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  const payment_method = { nonce: 'visa-4242-12-2031' }
  const shopper = { id: ada.id!, phone_number: ada.phone_number!, address: home, payment_method }
  const wine = await product('vellorotta-barbera')
  backend.faults.delay('cartSync.update', 100)
  cart.addProduct(wine, 2)
  const order = cart.generateOrder(shopper)
  // The order is not awaited yet, so this change comes while it is under way.
  cart.addProduct(wine, 3)
  expect(await order).toMatchObject({ result: 0 })
  // This empties the cart of the page only. The bottle that was not ordered has to stay in the
  // stored cart.
  cart.clear()
  await vi.waitFor(() => expect(cartSender().hasAnyUnsavedChanges).toBe(false))
  const { data } = await orvix().cartSync.get(PROVIDENCE_ID)
  // `addProduct` sets the quantity: the cart had 3 bottles, 2 of them were ordered, and 1 is left.
  expect(data?.cart?.items).toMatchObject([{ quantity: 1 }])
})

test('a bottle added at another store while an order is pending stays in the other store’s cart', async () => {
  const ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  const payment_method = { nonce: 'visa-4242-12-2031' }
  const shopper = { id: ada.id!, phone_number: ada.phone_number!, address: home, payment_method }
  const [wine, more, elsewhere] = await Promise.all([
    product('vellorotta-barbera'),
    product('vellorotta-barolo'),
    product('delorvaux-brut', NEWPORT_ID),
  ])
  cart.addProduct(wine, 2)
  const held = backend.faults.holdAnswers('placeOrder')
  const order = cart.generateOrder(shopper)
  // From here on the order has reached the backend, so the bottles added below are not part of it.
  await held.waitForRequests()
  cart.addProduct(more, 1)
  cart.clear()
  cart.addProduct(elsewhere, 1)
  // The backend stores carts slowly: the shopper loads both stores' carts below before they are stored.
  backend.faults.delay('cartSync.update', 100)
  held.releaseAll()
  expect(await order).toMatchObject({ result: 0 })
  const next = new Cart('delivery')
  await next.loadFromRemote(PROVIDENCE_ID)
  expect(content(next)).toEqual(['1 vellorotta-barolo'])
  // A cart holds the items of one store, so it is emptied before the other store's cart is loaded.
  next.clear()
  await next.loadFromRemote(NEWPORT_ID)
  expect(content(next)).toEqual(['1 delorvaux-brut'])
})

test('a cart update that arrives after a newer one does not undo the newer change', async () => {
  const wines = await Promise.all(
    ['vellorotta-barbera', 'vellorotta-barolo'].map(id => product(id)),
  )
  backend.faults.delay('cartSync.update', 300)
  cart.addProduct(wines[0]!, 1)
  await vi.waitFor(() =>
    expect(backend.requests.at(-1)).toMatchObject({ operation: 'cartSync.update' }),
  )
  // Only the first update is slow; the second overtakes it.
  backend.faults.heal()
  cart.addProduct(wines[1]!, 1)
  // Two changes, but three updates: the first one arrives last and knows only the barbera, so the
  // whole cart has to be sent once more to bring the barolo back.
  await waitForCartUpdates(3)
  const next = new Cart('delivery')
  await next.loadFromRemote(PROVIDENCE_ID)
  expect(content(next)).toEqual(['1 vellorotta-barbera', '1 vellorotta-barolo'])
})

test('a cart update that arrives after the sign-out does not change the next shopper’s cart', async () => {
  backend.faults.delay('cartSync.update', 300)
  cart.addProduct(await product('vellorotta-barbera'), 1)
  await vi.waitFor(() =>
    expect(backend.requests.at(-1)).toMatchObject({ operation: 'cartSync.update' }),
  )
  backend.faults.heal()
  cartSender().switchShopper()
  // The empty list is the next shopper's cart. The late update would put the last shopper's bottle
  // into it, so a third update has to empty it again.
  cartSender().send(PROVIDENCE_ID, wholeCartUpdate(cart.getCartItems()[0]!, []))
  await waitForCartUpdates(3)
  expect((await orvix().cartSync.get(PROVIDENCE_ID)).data?.cart?.items).toEqual([])
})

test('a new page shows the stored cart before it knows who is signed in', async () => {
  const bottle = await product('vellorotta-barbera')
  cart.addProduct(bottle, 2)
  await waitForCartUpdates(1)
  const sender = cartSender()
  sender.isShopperKnown = false
  // This promise never settles, so the test would hang if the load waited to learn who is signed
  // in.
  vi.spyOn(sender, 'waitForShopper').mockReturnValue(new Promise(() => {}))
  const nextCart = new Cart('delivery')
  await nextCart.loadFromRemote(PROVIDENCE_ID)
  expect(nextCart.getProduct(bottle)?.quantity).toBe(2)
})
