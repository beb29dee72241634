/*
 * Runs changes against a real `Cart` and checks four things after them: its lines, the requests it
 * sent, the calls of its listener, and the errors it threw. Before each test the client's
 * `_performAjaxCall` is replaced by one that notes the request in `posts` and then rejects, so the
 * lines a test expects come from the cart's own work and not from an answer. `prepareCart` then
 * builds the cart and empties both records, so that they hold only what the test itself causes.
 * Tests that need lines at the start call it again and assign the result to the shared `cart`,
 * because `content` reads that variable.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import type { OfferType } from '../client/records/search'
import { Cart } from './cart'

/**
 * The cast in `beforeEach` hides further fields of the request, such as `api_key`. They are still
 * recorded, and the `toEqual` on `posts` must list them.
 */
interface RecordedPost {
  url: string
  actions: CartSyncAction[]
  cart_content: CartSyncItem[]
}

let posts: RecordedPost[]
let cart: Cart
const listener = vi.fn()

beforeEach(() => {
  // This is a plain assignment, which `restoreAllMocks` doesn't undo. Setting it before each test
  // also replaces the answer that the last test puts in its place.
  orvix()._performAjaxCall = ({ url, data }) => {
    posts.push({ url, ...(data as Omit<RecordedPost, 'url'>) })
    return Promise.reject(new Error('The line is down.'))
  }
  cart = prepareCart()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * `option` is spread last, so even `quantity: undefined` replaces the stock of 5. In an option,
 * `quantity` is the stock, not the units in the cart.
 */
function bottle(id: string, option: Partial<ProductOptionRecord> = {}): ProductRecord {
  return {
    id: `product-${id}`,
    name: `Bottle ${id}`,
    option: { option_id: id, merchant_id: 'harbour', price: 10, quantity: 5, ...option },
  }
}

/** Creates a cart with these products, and empties `posts` and the calls of `listener`. */
function prepareCart(...lines: [ProductRecord, number][]): Cart {
  const cart = new Cart('delivery')
  // With `true` as third argument a quantity above the stock is accepted, which some tests need
  // for their starting point.
  for (const [product, quantity] of lines) cart.addProduct(product, quantity, true)
  cart.onChange(listener)
  listener.mockClear()
  posts = []
  return cart
}

const content = () => cart.getCartItems().map(line => `${line.quantity} ${line.option_id}`)

type Change = (cart: Cart) => unknown
// The columns after the change are the action sent, the quantity in it, the lines afterwards and
// the returned value. The quantity is the new total and not the difference: one more of "a" goes
// from 2 to 3 and sends 3. A row without the last column expects the change to return undefined.
test.each<
  [string, Change, CartSyncAction['action'] | undefined, number | undefined, string[], unknown?]
>([
  ['a new product', c => c.addProduct(bottle('c')), 'addProduct', 1, ['2 a', '1 b', '1 c']],
  ['a new quantity', c => c.addProduct(bottle('a'), 5), 'addProduct', 5, ['5 a', '1 b']],
  ['a quantity of 0', c => c.addProduct(bottle('a'), 0, true), 'removeProduct', undefined, ['1 b']],
  ['a removal', c => c.removeProduct(bottle('a')), 'removeProduct', undefined, ['1 b']],
  [
    'a removal of a product that is not in the cart',
    c => c.removeProduct(bottle('c')),
    'removeProduct',
    undefined,
    ['2 a', '1 b'],
  ],
  ['one more', c => c.incrementQuantity(bottle('a')), 'incrementQuantity', 3, ['3 a', '1 b'], 3],
  ['a new wine', c => c.incrementQuantity(bottle('c')), 'addProduct', 1, ['2 a', '1 b', '1 c'], 1],
  ['one less', c => c.decrementQuantity(bottle('a')), 'decrementQuantity', 1, ['1 a', '1 b'], 1],
  ['last one removed', c => c.decrementQuantity(bottle('b')), 'removeProduct', 0, ['2 a']],
])(
  'one request with the whole cart follows from this change: %s',
  (_, change, action, quantity, after, answer) => {
    cart = prepareCart([bottle('a'), 2], [bottle('b'), 1])
    expect(change(cart)).toBe(answer)
    expect(content()).toEqual(after)
    // The list has exactly one entry, so a second request would fail the test. `cart_content` is
    // compared with the cart after the change, which shows that the change is made before the
    // request is built.
    expect(posts).toEqual([
      {
        url: expect.stringMatching(/\/cart\/customer\/harbour\.json$/),
        actions: [expect.objectContaining({ action, quantity })],
        cart_content: cart.getCartItems(),
        api_key: expect.anything(),
        sdk_guid: expect.anything(),
      },
    ])
    expect(listener.mock.calls).toEqual([[cart]])
  },
)

test('some changes are not sent to the backend, like clearing the cart', () => {
  // The cart is empty here, so there is nothing to reduce, and neither the listener nor the
  // backend hears of it.
  cart.decrementQuantity(bottle('a'))
  cart.addProduct(bottle('a'), 10, true)
  expect(listener).not.toHaveBeenCalled()
  cart.clear()
  expect(listener).toHaveBeenCalledTimes(1)
  expect(posts).toEqual([])
})

test.each<[string, Change, string, string]>([
  [
    'no option',
    c => c.addProduct({ id: 'a' }),
    'Error',
    'The product must have an option under it.',
  ],
  [
    'another store',
    c => c.addProduct(bottle('c', { merchant_id: 'hill' }), 0),
    'MultipleMerchantsError',
    'The cart can only hold items from one merchant',
  ],
  [
    'sold out',
    c => c.addProduct(bottle('c', { quantity: 0 })),
    'OutOfStockError',
    'Sorry! Bottle c is out of stock',
  ],
  [
    'more than the stock',
    c => c.addProduct(bottle('a'), 6),
    'OutOfStockError',
    'Sorry! We only have 5 of Bottle a available in stock',
  ],
  [
    'one more than the stock',
    c => c.incrementQuantity(bottle('b')),
    'Error',
    'Sorry! We only have 5 of Bottle b available in stock',
  ],
  ['no number', c => c.addProduct(bottle('a'), Number.NaN), 'Error', 'Not a valid quantity: NaN'],
  ['half a bottle', c => c.addProduct(bottle('a'), 1.5), 'Error', 'Not a valid quantity: 1.5'],
  [
    'another offer type for more bottles than the store has',
    c => {
      // Puts 9 bottles into the cart although the stock is 5. `posts` is emptied afterwards, so
      // that the check below covers only the switch to another offer type.
      c.addProduct(bottle('c'), 9, true)
      posts = []
      Cart.fromOldCart('pick_up', c)
    },
    'OutOfStockError',
    'Sorry! We only have 5 of Bottle c available in stock',
  ],
])('%s is refused before anything is changed or sent', (_, change, name, message) => {
  cart = prepareCart([bottle('a'), 2], [bottle('b'), 5])
  expect(() => change(cart)).toThrow(expect.objectContaining({ name, message }))
  // `arrayContaining` leaves room for the "9 c" that the last case adds before its refused step.
  expect(content()).toEqual(expect.arrayContaining(['2 a', '5 b']))
  expect(posts).toEqual([])
  expect(listener).not.toHaveBeenCalled()
})

test('the quantity of a line can be reduced even if it is still more than the stock', () => {
  cart = prepareCart([bottle('a'), 5])
  // The stock has fallen to 2, but 4 is less than the 5 in the cart, so it is accepted. Going from
  // 4 back up to 5 is refused.
  cart.addProduct(bottle('a', { quantity: 2 }), 4)
  expect(content()).toEqual(['4 a'])
  expect(() => cart.addProduct(bottle('a', { quantity: 2 }), 5)).toThrow('We only have 2')
})

test('an option without a stock figure is unlimited, and prices and ids can be texts or numbers', () => {
  cart.addProduct(bottle('a', { quantity: undefined }), 500)
  cart.addProduct(bottle('12', { price: '10.5' as never }), 2)
  // The number 12 and the text "12" give the same key, so this replaces the line of 2 with 3 units
  // at the default price of 10. The subtotal is 500 × 10 + 3 × 10 = 5030.
  cart.addProduct(bottle('12', { option_id: 12 as never }), 3)
  expect(content()).toEqual(['500 a', '3 12'])
  expect(cart.getSubTotal()).toBe(5030)
})

test('add-ons that are no list do not break the cart', () => {
  cart = prepareCart()
  // The summary's methods call `map` on the add-ons, which a plain object doesn't have. Reading
  // both results would throw if the object had reached them.
  cart.addProduct(bottle('a', { selected_product_modifiers: {} as never }), 2)
  expect([cart.getSubTotal(), cart.getCartItems().length]).toEqual([expect.any(Number), 1])
})

test('the cart keeps its store until it is cleared, also without products', () => {
  const elsewhere = bottle('c', { merchant_id: 'hill' })
  cart.addProduct(bottle('a'))
  cart.removeProduct(bottle('a'))
  expect(() => cart.addProduct(elsewhere)).toThrow()
  cart.clear()
  cart.addProduct(elsewhere)
  expect(cart.merchantId).toBe('hill')
})

test('a changed line keeps its place and its add-ons, and gets the current price, credit and stock', () => {
  const wrap = { id: 'wrap', title: 'Gift wrap', fee: 4 }
  const fieldsOfView = { open: () => {} }
  const option = { selected_product_modifiers: [wrap], store_credit_price: 0.2 }
  const product = { ...bottle('a', option), ...fieldsOfView }
  cart.addProduct(product)
  cart.addProduct(bottle('b'))
  // A view may change its record of the product later. The cart must keep its own copy.
  product.option!.selected_product_modifiers!.length = 0
  // This record names no add-ons, so the line must keep its gift wrap while price, stock and
  // credit are replaced.
  cart.addProduct(bottle('a', { price: 12, quantity: 8, store_credit_price: 0.25 }), 7)
  // `product` still says that the stock is 5. The eighth unit is accepted because the line's own,
  // newer stock of 8 counts.
  expect(cart.incrementQuantity(product)).toBe(8)

  const switched = Cart.fromOldCart('pick_up', cart)
  expect(switched.getProductsList()).toMatchObject([
    { id: 'product-a', price: 12, quantity: 8, option: { selected_product_modifiers: [wrap] } },
    { id: 'product-b', price: 10, quantity: 1 },
  ])
  // The subtotal is (12 + 4) × 8 + 10 = 138, with the wrap's fee counted for each unit. The credit
  // is 0.25 × 8 = 2.
  expect([switched.getSubTotal(), switched.getStoreCredit()]).toEqual([138, 2])
})

test('after a change from delivery to shipping, each product is posted and the change is announced once', () => {
  cart = prepareCart([bottle('a'), 2], [bottle('b'), 1])
  cart.promo_code = 'SPRING'
  cart.setTip(5)
  const shipped = Cart.fromOldCart('shipping', cart)
  expect(posts.map(post => post.actions[0]?.option_id)).toEqual(['a', 'b'])
  // Both requests carry both lines, so the new cart is complete before the first one is sent.
  for (const post of posts) expect(post.cart_content).toHaveLength(2)
  // The listener was registered on the old cart, and is called with the new one: listeners move
  // along with the lines.
  expect(listener.mock.calls).toEqual([[shipped]])
  expect(shipped).toMatchObject({ promo_code: 'SPRING', merchantId: 'harbour', order: { tip: 0 } })
  expect(() => Cart.fromOldCart('drone' as OfferType)).toThrow('Not a valid offer type: drone')
})

test('a change stays when a listener or the connection fails', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  listener.mockImplementationOnce(() => {
    throw new Error('The view is gone.')
  })
  const next = vi.fn()
  cart.onChange(next)
  cart.addProduct(bottle('a'))
  expect(content()).toEqual(['1 a'])
  expect(next).toHaveBeenCalledWith(cart)
  // Nothing is awaited in this test, so the rejected request can't be in this count yet. The one
  // error is the listener's.
  expect(error).toHaveBeenCalledTimes(1)
})

test('a stored line of another store is left out, and the rest is announced once', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // A stored line has its option under `merchants` instead of `option`, so loading must put the
  // chosen option back under the product.
  const stored = (id: string, merchant_id: string) => {
    const { option, ...product } = bottle(id, { merchant_id })
    const merchants = [{ product_options: [option!] }]
    return { product: { ...product, merchants }, option_id: id, quantity: 9 }
  }
  const items = [stored('x', 'hill'), stored('a', 'harbour'), {}, stored('b', 'harbour')]
  orvix()._performAjaxCall = async () => ({ result: 0, data: { cart: { items } } })
  // The store comes from this argument and not from the first line: "x" of the other store is
  // first in the list and is still left out.
  cart.loadFromRemote('harbour')
  await vi.waitFor(() => expect(listener).toHaveBeenCalled())
  // Stored quantities are kept even above the stock, here 9 with a stock of 5. The entry without a
  // product is skipped and doesn't stop the lines after it.
  expect(content()).toEqual(['9 a', '9 b'])
  expect(listener).toHaveBeenCalledTimes(1)
  expect(warning).toHaveBeenCalledTimes(1)
})
