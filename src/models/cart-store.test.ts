// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { AddToCartRequest, CartContent } from '../bridge/cart-calls'
import { call, register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { onAnyChange } from '../tools/changes'
import { CartStore } from './cart-store'

/** The cart of the simulated cart service. It is sent to each `CartStore`. */
let content: CartContent
/** The changes and events that the simulated cart service and analytics have received. */
let calls: unknown[]
/** If a test sets this promise, the cart service answers changes only after the promise has resolved. */
let answerDelay: Promise<void> | undefined

// Each change is recorded before the delay, so `calls` shows a request even while its answer is
// pending. The handler announces no new cart: a test that needs one calls `announceCart`.
register('Cart_dispatchAction', async action => {
  // `content` may also hold a promise. The answer then waits for it, which simulates a cart
  // service that is still starting.
  if (action.action_name === 'GET_CART_CONTENT') return content
  calls.push(action)
  await answerDelay
})
register('Analytics_dispatchAction', async ({ action_params }) => void calls.push(action_params))

beforeAll(() => void vi.useFakeTimers())
afterAll(() => void vi.useRealTimers())
beforeEach(async () => {
  await advanceTime() // The last calls of the previous test arrive before `calls` is emptied.
  content = { products: [line('red', 3), line('magnum', 1)], sub_total: 90, offer_type: 'pick_up' }
  calls = []
  answerDelay = undefined
})

/**
 * The asynchronous variant also lets promises settle between timers. The calls of the bridge need
 * that to arrive; 10 ms are enough for them when no delay is set.
 */
const advanceTime = (ms = 10) => vi.advanceTimersByTimeAsync(ms)

/**
 * All bottles share one product id and differ in the option id, so a store that looked up
 * quantities by product would fail these tests. The given option fields come last and can replace
 * the merchant's id.
 */
function bottle(option_id: string, option: object = {}): ProductRecord {
  return { id: 'barbera', option: { option_id, merchant_id: '12', ...option } }
}

function line(id: string, quantity: number): ProductRecord {
  return { ...bottle(id), quantity }
}

/**
 * Waits until the cart has loaded. Tests of what happens before that call the constructor
 * themselves or make `content` a pending promise.
 */
async function startCartStore(widgetName?: string, refresh?: () => void) {
  const cartStore = new CartStore(widgetName, refresh)
  await advanceTime()
  return cartStore
}

async function announceCart(...products: ProductRecord[]) {
  call('Cart_cartContentChanged', { products })
  await advanceTime()
}

const anyBottle = expect.objectContaining({ id: 'barbera' })
const expectedParams = (quantity: number) => ({ product: anyBottle, quantity })
/**
 * At 1500 ml, a case of this bottle has 6 units instead of 12.
 */
const magnum = bottle('magnum', { option_params: { size: { quantity: '1500', measure: 'ML' } } })

// Each row has the analytics action, the change, and the name and parameters of the request; a
// fifth entry replaces the usual label. The cart starts with 3 "red" and 1 "magnum", so "+" asks
// for 4 "red", and a case for 3 + 12 = 15 "red" or 1 + 6 = 7 "magnum". In the row with
// `addIfMissing`, only "x" leads to a request, because "magnum" is in the cart already.
test.each<[string, (cartStore: CartStore) => void, string, unknown, unknown?]>([
  [
    'addToCart',
    cartStore => cartStore.increaseQuantity(bottle('red')),
    'ADD_TO_CART',
    expectedParams(4),
  ],
  [
    'addToCart',
    cartStore => cartStore.decreaseQuantity(bottle('red')),
    'ADD_TO_CART',
    expectedParams(2),
  ],
  [
    'removeFromCart',
    cartStore => cartStore.decreaseQuantity(magnum),
    'REMOVE_FROM_CART',
    anyBottle,
  ],
  [
    'removeFromCart',
    cartStore => cartStore.decreaseQuantity(bottle('x')),
    'REMOVE_FROM_CART',
    anyBottle,
  ],
  [
    'addToCart',
    cartStore => cartStore.addCaseToCart(bottle('red')),
    'ADD_TO_CART',
    expectedParams(15),
  ],
  ['addToCart', cartStore => cartStore.addCaseToCart(magnum), 'ADD_TO_CART', expectedParams(7)],
  [
    'addToCart',
    cartStore => cartStore.addOrRemoveProduct(bottle('x')),
    'ADD_TO_CART',
    expectedParams(1),
  ],
  [
    'removeFromCart',
    cartStore => cartStore.addOrRemoveProduct(magnum),
    'REMOVE_FROM_CART',
    anyBottle,
  ],
  [
    'addToCart',
    cartStore => [magnum, bottle('x')].map(one => cartStore.addIfMissing(one)),
    'ADD_TO_CART',
    expectedParams(1),
  ],
  [
    'addOrRemove',
    cartStore => cartStore.addOrRemove(bottle('x'), 5),
    'ADD_OR_REMOVE',
    expectedParams(5),
  ],
  [
    'useCoupon',
    cartStore => cartStore.useCoupon('HARVEST10'),
    'USE_COUPON',
    'HARVEST10',
    undefined,
  ],
  ['setMerchant', cartStore => cartStore.setMerchant('12'), 'SET_MERCHANT', '12', undefined],
  ['goToCheckout', cartStore => cartStore.goToCheckout(), 'GO_TO_CHECKOUT', {}, undefined],
])('%s is sent to analytics, then to the cart service', async (...row) => {
  const [action, change, action_name, action_params] = row
  // The length of the row is checked, not the value, because some rows state an undefined label on
  // purpose. A fallback with `??` would turn that into "barbera".
  const label = row.length > 4 ? row[4] : 'barbera'
  const cartStore = await startCartStore('StoreFront')
  change(cartStore)
  await advanceTime()
  expect(calls).toEqual([
    { category: `StoreFront_${action}`, action, label },
    { action_name, action_params },
  ])
  // The service has announced nothing since the change, so the store must still show the old
  // content and not its own guess.
  expect(cartStore.getCartContent()).toEqual(content)
})

test('a view has the cart that the cart service sent last, even if drawing the view fails', async () => {
  const refresh = vi.fn(() => {
    throw new Error('This view is gone.')
  })
  const cartStore = new CartStore('', refresh)
  const noticed = vi.fn()
  cartStore.onCartChange(noticed)
  expect([cartStore.isCartEmpty(), cartStore.getSubTotal()]).toEqual([true, 0])

  await advanceTime()
  expect([cartStore.totalProductsInCart(), cartStore.getSubTotal()]).toEqual([2, 90])
  // This counts the bottles of the product in all its options, 3 + 1, whereas `quantityInCart`
  // counts one option. `totalProductsInCart` counts the two lines.
  expect(cartStore.numberOfItemsInCart(bottle('red'))).toBe(4)
  // The merchant's id matches as a number too, but the same option id in another store doesn't
  // count.
  expect(cartStore.quantityInCart(bottle('red', { merchant_id: 12 }))).toBe(3)
  expect(cartStore.quantityInCart(bottle('red', { merchant_id: 'another store' }))).toBe(0)

  await announceCart(line('white', 1))
  expect(cartStore.quantityInCart(bottle('red'))).toBe(0)
  // Once for the loaded cart and once for the announced one. The error thrown by `refresh` must
  // stop neither the listeners nor later updates.
  expect(noticed).toHaveBeenCalledTimes(2)
  expect(noticed.mock.lastCall?.[0]).toBe(cartStore.getCartContent())
  expect(refresh).toHaveBeenCalledTimes(2)
})

// Taps count from the quantity requested last, not from the one shown. From 3 bottles, two taps
// ask for 4 and 5. The announced 4 only confirms the first tap, so the next taps ask for 6 and 5.
test('quick taps add up, although the cart does not show them yet', async () => {
  const cartStore = await startCartStore()
  const changes = vi.spyOn(cartStore, 'performChange')
  const quantities = () =>
    changes.mock.calls.map(([, , params]) => (params as AddToCartRequest).quantity)
  const shown = bottle('red')
  cartStore.increaseQuantity(shown)
  cartStore.increaseQuantity(shown)
  await announceCart(line('red', 4))
  cartStore.increaseQuantity(shown)
  cartStore.decreaseQuantity(shown)
  expect(cartStore.quantityInCart(shown)).toBe(4)
  // The same record now stands for another option. Requested quantities must belong to the option
  // and not to the object: the announced cart has no "magnum", so this tap asks for 1.
  shown.option = magnum.option
  cartStore.increaseQuantity(shown)
  expect(quantities()).toEqual([4, 5, 6, 5, 1])

  // The cart shows the requested 5, 6 and 5 bottles. Then another window sets the quantity to 2.
  for (const quantity of [5, 6, 5, 2]) await announceCart(line('red', quantity))
  cartStore.increaseQuantity(bottle('red'))
  // After two seconds, the cart still has 2 bottles. So the tap counts as refused, and the next tap asks for 3
  // bottles again.
  await advanceTime(2100)
  cartStore.increaseQuantity(bottle('red'))
  expect(quantities().slice(5)).toEqual([3, 3])
})

test('a second tap adds a second bottle, also while the first one is pending for seconds', async () => {
  const cartStore = await startCartStore()
  let finish = () => {}
  answerDelay = new Promise(resolve => {
    finish = resolve
  })
  // The pause of 4 seconds is longer than the time after which an answered tap without effect
  // counts as refused. As the first request has no answer yet, the second tap must still count
  // from 4 and ask for 5.
  for (const _ of [1, 2]) {
    cartStore.increaseQuantity(bottle('red'))
    await advanceTime(4000)
  }
  // Lets the waiting handlers end. The expected request was recorded before this, so it didn't
  // wait for the first one's answer.
  finish()
  expect(calls).toContainEqual({ action_name: 'ADD_TO_CART', action_params: expectedParams(5) })
})

test('after a tap on "+" that exceeds the stock, "−" counts from the quantity in the cart', async () => {
  const cartStore = await startCartStore()
  // Here the quantity of the option is the stock, and all 3 bottles are in the cart already. If
  // "+" counted as 4, "−" would ask for 3 instead of 2.
  const lastThree = bottle('red', { quantity: 3 })
  cartStore.increaseQuantity(lastThree)
  cartStore.decreaseQuantity(lastThree)
  await advanceTime()
  expect(calls).toContainEqual({ action_name: 'ADD_TO_CART', action_params: expectedParams(2) })
})

test('a tap before the cart has loaded adds to the quantity in the cart', async () => {
  const cartStore = new CartStore()
  const shown = bottle('red')
  cartStore.increaseQuantity(shown)
  cartStore.increaseQuantity(shown)
  // The record changes after the taps but before their requests go out. The requests must keep the
  // option that was shown at the time of the tap.
  shown.option = magnum.option
  await advanceTime()
  // Analytics events have no `action_params` of their own in `calls`, so this leaves only the
  // requests to the cart service.
  const asked = calls.flatMap(
    one => (one as { action_params?: AddToCartRequest }).action_params ?? [],
  )
  expect(asked).toEqual([expectedParams(4), expectedParams(5)])
  expect(asked[1]?.product.option?.option_id).toBe('red')
})

test('an older answer does not replace a newer cart content', async () => {
  let answer = (_: CartContent) => {}
  // The first request for the cart stays open while a newer cart is announced. Its late, empty
  // answer must then be ignored, or the 4 bottles would vanish from the view.
  content = new Promise<CartContent>(resolve => {
    answer = resolve
  }) as CartContent
  const cartStore = await startCartStore()
  await announceCart(line('red', 4))
  answer({ products: [] })
  await advanceTime()
  expect(cartStore.quantityInCart(bottle('red'))).toBe(4)
})

test('changes wait until the cart service has started, and are then sent', async () => {
  const answer = content
  // This promise never resolves, so the first request for the cart stays unanswered for good.
  // Setting `content` later helps only if the cart is requested again, which must happen within
  // the 2 seconds below.
  content = new Promise(() => {}) as CartContent
  const cartStore = await startCartStore()
  cartStore.increaseQuantity(bottle('red'))
  await advanceTime(5000)
  cartStore.increaseQuantity(bottle('red'))
  cartStore.addToCart(bottle('white'), 6)
  // Analytics events would be in this list too, so they also wait for the cart service.
  expect(calls).toEqual([])
  content = answer
  await advanceTime(2000)
  const asked = calls.flatMap(
    one => (one as { action_params?: AddToCartRequest }).action_params ?? [],
  )
  // The taps keep their order and add up from the loaded 3 bottles to 4 and 5. The 6 belong to
  // "white", whose count is separate.
  expect(asked).toEqual([expectedParams(4), expectedParams(5), expectedParams(6)])
})

test('a button is busy while a slow change is pending, but not for a quick one, nor for ever', async () => {
  const answer = content
  content = new Promise(() => {}) as CartContent
  const cartStore = await startCartStore()
  const drawn: boolean[] = []
  const stop = onAnyChange(() => {
    const isBusy = cartStore.isBusyWith(bottle('red'))
    // Only switches between idle and busy are recorded, starting from idle, so redraws for other
    // reasons don't matter.
    if (isBusy !== (drawn.at(-1) ?? false)) drawn.push(isBusy)
  })
  cartStore.increaseQuantity(bottle('red'))
  // After 140 ms the button is still idle, and after 160 ms it is busy. Quick changes thus never
  // make it flicker.
  await advanceTime(140)
  expect(drawn).toEqual([])
  await advanceTime(20)
  expect(drawn).toEqual([true])
  expect(cartStore.isBusyWith(magnum)).toBe(false)

  // The cart has loaded now, but the cart service takes long to answer the change.
  let refuse = () => {}
  answerDelay = new Promise((_, reject) => {
    refuse = () => reject(new Error('Sold out.'))
  })
  content = answer
  await advanceTime(4000)
  // The two calls are the analytics event and the change. The button has stayed busy from the tap
  // through the loading of the cart to the pending answer, without an idle moment between.
  expect([calls.length, drawn]).toEqual([2, [true]])
  // A failed change must free the button as well.
  refuse()
  await advanceTime()
  expect(drawn).toEqual([true, false])

  answerDelay = undefined
  cartStore.increaseQuantity(bottle('red'))
  await advanceTime(1000)
  expect(drawn).toEqual([true, false])

  // This change never gets an answer. The button must become busy and then idle again within 20
  // seconds, or the shopper could not use it any more.
  answerDelay = new Promise(() => {})
  cartStore.increaseQuantity(bottle('red'))
  await advanceTime(20_000)
  expect(drawn).toEqual([true, false, true, false])
  stop()
})

test('add-ons in the cart belong to one option, and not to the product’s other sizes', async () => {
  const selected_product_modifiers = [
    { id: 'wrap', fee: 4 },
    { id: 'card' },
    { id: 'ice', fee: 0.5 },
  ]
  content = { products: [bottle('red', { selected_product_modifiers })] }
  const cartStore = await startCartStore()
  const chosen = cartStore.getSelectedModifiers(bottle('red'))
  // 4 + 0.5; the card has no fee and adds nothing.
  expect(cartStore.calculateModifiersPrice(chosen)).toBe(4.5)
  expect(cartStore.getSelectedModifiers(magnum)).toEqual([])

  // Only the option with the id of the cart's line gets the add-ons, and it gets the very same
  // list.
  const options = cartStore.assignModifierToCorrectOption(
    [{ option_id: 'red' }, { option_id: 'magnum' }],
    cartStore.isInCart(bottle('red'))!.option,
  )
  expect(options?.[0]?.selected_product_modifiers).toBe(chosen)
  expect(options?.[1]?.selected_product_modifiers).toBeUndefined()
})

// Sizes are compared in ml, whatever the case of the unit: 1.5 L is 1500 ml and gives 6 bottles. A
// missing size or an unknown unit such as "oz" gives 12.
test.each([
  [{ quantity: 750, measure: 'ml' }, 12],
  [{ quantity: 1, measure: 'l' }, 12],
  [{ quantity: 1.5, measure: 'L' }, 6],
  [{ quantity: '1500', measure: 'ml' }, 6],
  [{ quantity: 1500, measure: 'oz' }, 12],
  [undefined, 12],
])('for bottles of size %o, a case has %i bottles', async (size, units) => {
  const cartStore = await startCartStore()
  const option = (quantity: number) => ({ option_params: { size }, quantity })
  const available = (quantity: number, view = 'wine') =>
    cartStore.isCaseAvailable({ ...bottle('x', option(quantity)), views: [view] })
  // A case needs enough stock and the view "wine". For a case of 12, a stock of 12 is enough and
  // 11 is not.
  expect([available(units), available(units - 1), available(units, 'beer')]).toEqual([
    true,
    false,
    false,
  ])
})

// Amounts may be strings: "0" and "0.00" count as zero. A missing quantity or price doesn't count
// as zero, so the empty option can be bought. A maximum purchase of 0 alone doesn't stop the sale
// while there is a price.
test.each([
  // [option, is out of stock, is for sale, shoppers should phone the store]
  [{ quantity: 0, price: 10, max_purchase_quantity: 6 }, true, true, false],
  [{ quantity: '0', price: '0.00', max_purchase_quantity: 0 }, true, false, true],
  [{ quantity: 2, price: 10, max_purchase_quantity: 0 }, false, true, false],
  [{}, false, true, false],
])('the stock and price %o tell whether an option can be bought', async (option, ...expected) => {
  const cartStore = await startCartStore()
  const product = bottle('x', option)
  expect([
    cartStore.isOutOfStock(product),
    cartStore.isForSale(product),
    cartStore.shouldCallForAvailability(product),
  ]).toEqual(expected)
})
