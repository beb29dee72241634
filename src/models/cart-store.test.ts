// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { AddToCartRequest, CartContent } from '../bridge/cart-calls'
import { call, register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { onAnyChange } from '../tools/changes'
import { CartStore } from './cart-store'

/** The cart in the cart owner's window. */
let content: CartContent
/** The calls that have reached the cart owner and analytics. */
let calls: unknown[]
/** The cart owner answers a change only when this is done. */
let ownerDelay: Promise<void> | undefined

register('Cart_dispatchAction', async action => {
  if (action.action_name === 'GET_CART_CONTENT') return content
  calls.push(action)
  await ownerDelay
})
register('Analytics_dispatchAction', async ({ action_params }) => void calls.push(action_params))

beforeAll(() => void vi.useFakeTimers())
afterAll(() => void vi.useRealTimers())
beforeEach(async () => {
  await advanceTime() // The calls of the test before must not count here.
  content = { products: [line('red', 3), line('magnum', 1)], sub_total: 90, offer_type: 'pick_up' }
  calls = []
  ownerDelay = undefined
})

const advanceTime = (ms = 10) => vi.advanceTimersByTimeAsync(ms)

function bottle(option_id: string, option: object = {}): ProductRecord {
  return { id: 'barbera', option: { option_id, merchant_id: '12', ...option } }
}

function line(id: string, quantity: number): ProductRecord {
  return { ...bottle(id), quantity }
}

async function startCartStore(widgetName?: string, refresh?: () => void) {
  const store = new CartStore(widgetName, refresh)
  await advanceTime()
  return store
}

async function announceCart(...products: ProductRecord[]) {
  call('Cart_cartContentChanged', { products })
  await advanceTime()
}

const anyBottle = expect.objectContaining({ id: 'barbera' })
const requestFor = (quantity: number) => ({ product: anyBottle, quantity })
const magnum = bottle('magnum', { option_params: { size: { quantity: '1500', measure: 'ML' } } })

test.each<[string, (store: CartStore) => void, string, unknown, unknown?]>([
  ['addToCart', store => store.increaseQuantity(bottle('red')), 'ADD_TO_CART', requestFor(4)],
  ['addToCart', store => store.decreaseQuantity(bottle('red')), 'ADD_TO_CART', requestFor(2)],
  ['removeFromCart', store => store.decreaseQuantity(magnum), 'REMOVE_FROM_CART', anyBottle],
  ['removeFromCart', store => store.decreaseQuantity(bottle('x')), 'REMOVE_FROM_CART', anyBottle],
  ['addToCart', store => store.addCaseToCart(bottle('red')), 'ADD_TO_CART', requestFor(15)],
  ['addToCart', store => store.addCaseToCart(magnum), 'ADD_TO_CART', requestFor(7)],
  ['addToCart', store => store.addOrRemoveProduct(bottle('x')), 'ADD_TO_CART', requestFor(1)],
  ['removeFromCart', store => store.addOrRemoveProduct(magnum), 'REMOVE_FROM_CART', anyBottle],
  [
    'addToCart',
    store => [magnum, bottle('x')].map(one => store.addIfMissing(one)),
    'ADD_TO_CART',
    requestFor(1),
  ],
  ['addOrRemove', store => store.addOrRemove(bottle('x'), 5), 'ADD_OR_REMOVE', requestFor(5)],
  ['useCoupon', store => store.useCoupon('HARVEST10'), 'USE_COUPON', 'HARVEST10', 'HARVEST10'],
  ['setMerchant', store => store.setMerchant('12'), 'SET_MERCHANT', '12', '12'],
  ['goToCheckout', store => store.goToCheckout(), 'GO_TO_CHECKOUT', {}, {}],
])('%s is sent to analytics, then to the cart’s owner', async (...row) => {
  const [action, change, action_name, action_params, label = anyBottle] = row
  const store = await startCartStore('StoreFront')
  change(store)
  await advanceTime()
  expect(calls).toEqual([
    { category: `StoreFront_${action}`, action, label },
    { action_name, action_params },
  ])
  expect(store.getCartContent()).toEqual(content)
})

test('the copy is the cart that the owner sent last, even if drawing the view fails', async () => {
  const refresh = vi.fn(() => {
    throw new Error('This view is gone.')
  })
  const store = new CartStore('', refresh)
  const noticed = vi.fn()
  store.onCartChange(noticed)
  expect([store.isCartEmpty(), store.getSubTotal()]).toEqual([true, 0])

  await advanceTime()
  expect([store.totalProductsInCart(), store.getSubTotal()]).toEqual([2, 90])
  expect(store.numberOfItemsInCart(bottle('red'))).toBe(4)
  expect(store.quantityInCart(bottle('red', { merchant_id: 12 }))).toBe(3)
  expect(store.quantityInCart(bottle('red', { merchant_id: 'another store' }))).toBe(0)

  await announceCart(line('white', 1))
  expect(store.quantityInCart(bottle('red'))).toBe(0)
  expect(noticed).toHaveBeenCalledTimes(2)
  expect(noticed.mock.lastCall?.[0]).toBe(store.getCartContent())
  expect(refresh).toHaveBeenCalledTimes(2)
})

test('quick taps add up until the cart shows them, or until the owner has refused them', async () => {
  const store = await startCartStore()
  const changes = vi.spyOn(store, 'performChange')
  const quantities = () =>
    changes.mock.calls.map(([, , params]) => (params as AddToCartRequest).quantity)
  const shown = bottle('red')
  store.increaseQuantity(shown)
  store.increaseQuantity(shown)
  await announceCart(line('red', 4))
  store.increaseQuantity(shown)
  store.decreaseQuantity(shown)
  expect(store.quantityInCart(shown)).toBe(4)
  shown.option = magnum.option
  store.increaseQuantity(shown)
  expect(quantities()).toEqual([4, 5, 6, 5, 1])

  // The cart shows all requested quantities, then another window changes it.
  for (const quantity of [5, 6, 5, 2]) await announceCart(line('red', quantity))
  store.increaseQuantity(bottle('red'))
  // The owner has refused this one, so the cart doesn't change.
  await advanceTime(2100)
  store.increaseQuantity(bottle('red'))
  expect(quantities().slice(5)).toEqual([3, 3])
})

test('a second tap adds a second bottle, also while the first one is pending for seconds', async () => {
  const store = await startCartStore()
  let finish = () => {}
  ownerDelay = new Promise(resolve => {
    finish = resolve
  })
  for (const _ of [1, 2]) {
    store.increaseQuantity(bottle('red'))
    await advanceTime(4000)
  }
  finish()
  expect(calls).toContainEqual({ action_name: 'ADD_TO_CART', action_params: requestFor(5) })
})

test('a tap beyond the stock is not counted by the next tap', async () => {
  const store = await startCartStore()
  const last = bottle('red', { quantity: 3 })
  store.increaseQuantity(last)
  store.decreaseQuantity(last)
  await advanceTime()
  expect(calls).toContainEqual({ action_name: 'ADD_TO_CART', action_params: requestFor(2) })
})

test('a tap before the cart has loaded adds to the quantity in the cart', async () => {
  const store = new CartStore()
  const shown = bottle('red')
  store.increaseQuantity(shown)
  store.increaseQuantity(shown)
  shown.option = magnum.option
  await advanceTime()
  const asked = calls.flatMap(
    one => (one as { action_params?: AddToCartRequest }).action_params ?? [],
  )
  expect(asked).toEqual([requestFor(4), requestFor(5)])
  expect(asked[1]?.product.option?.option_id).toBe('red')
})

test('an older answer does not replace a newer cart content', async () => {
  let answer = (_: CartContent) => {}
  content = new Promise<CartContent>(resolve => {
    answer = resolve
  }) as CartContent
  const store = await startCartStore()
  await announceCart(line('red', 4))
  answer({ products: [] })
  await advanceTime()
  expect(store.quantityInCart(bottle('red'))).toBe(4)
})

test('changes made before the cart’s page has started are sent once it has', async () => {
  const answer = content
  content = new Promise(() => {}) as CartContent
  const store = await startCartStore()
  store.increaseQuantity(bottle('red'))
  await advanceTime(5000)
  store.increaseQuantity(bottle('red'))
  store.addToCart(bottle('white'), 6)
  expect(calls).toEqual([])
  content = answer
  await advanceTime(2000)
  const asked = calls.flatMap(
    one => (one as { action_params?: AddToCartRequest }).action_params ?? [],
  )
  expect(asked).toEqual([requestFor(4), requestFor(5), requestFor(6)])
})

test('a button is busy while a slow change is pending, but not for a quick one, nor for ever', async () => {
  const answer = content
  content = new Promise(() => {}) as CartContent
  const store = await startCartStore()
  const drawn: boolean[] = []
  const stop = onAnyChange(() => {
    const isBusy = store.isBusyWith(bottle('red'))
    if (isBusy !== (drawn.at(-1) ?? false)) drawn.push(isBusy)
  })
  store.increaseQuantity(bottle('red'))
  await advanceTime(140)
  expect(drawn).toEqual([])
  await advanceTime(20)
  expect(drawn).toEqual([true])
  expect(store.isBusyWith(magnum)).toBe(false)

  // The cart loads, and then the change itself is slow.
  let refuse = () => {}
  ownerDelay = new Promise((_, reject) => {
    refuse = () => reject(new Error('Sold out.'))
  })
  content = answer
  await advanceTime(4000)
  expect([calls.length, drawn]).toEqual([2, [true]])
  refuse()
  await advanceTime()
  expect(drawn).toEqual([true, false])

  ownerDelay = undefined
  store.increaseQuantity(bottle('red'))
  await advanceTime(1000)
  expect(drawn).toEqual([true, false])

  ownerDelay = new Promise(() => {})
  store.increaseQuantity(bottle('red'))
  await advanceTime(20_000)
  expect(drawn).toEqual([true, false, true, false])
  stop()
})

test('the chosen add-ons are read from the cart, and copied to the same option in a list', async () => {
  const selected_product_modifiers = [
    { id: 'wrap', fee: 4 },
    { id: 'card' },
    { id: 'ice', fee: 0.5 },
  ]
  content = { products: [bottle('red', { selected_product_modifiers })] }
  const store = await startCartStore()
  const chosen = store.getSelectedModifiers(bottle('red'))
  expect(store.calculateModifiersPrice(chosen)).toBe(4.5)
  expect(store.getSelectedModifiers(magnum)).toEqual([])

  const options = store.assignModifierToCorrectOption(
    [{ option_id: 'red' }, { option_id: 'magnum' }],
    store.isInCart(bottle('red'))!.option,
  )
  expect(options?.[0]?.selected_product_modifiers).toBe(chosen)
  expect(options?.[1]?.selected_product_modifiers).toBeUndefined()
})

test.each([
  [{ quantity: 750, measure: 'ml' }, 12],
  [{ quantity: 1, measure: 'l' }, 12],
  [{ quantity: 1.5, measure: 'L' }, 6],
  [{ quantity: '1500', measure: 'ml' }, 6],
  [{ quantity: 1500, measure: 'oz' }, 12],
  [undefined, 12],
])('a case of size %o has %i units', async (size, units) => {
  const store = await startCartStore()
  const option = (quantity: number) => ({ option_params: { size }, quantity })
  const available = (quantity: number, view = 'wine') =>
    store.isCaseAvailable({ ...bottle('x', option(quantity)), views: [view] })
  expect([available(units), available(units - 1), available(units, 'beer')]).toEqual([
    true,
    false,
    false,
  ])
})

test.each([
  // [option, is out of stock, is for sale, shoppers should call the store]
  [{ quantity: 0, price: 10, max_purchase_quantity: 6 }, true, true, false],
  [{ quantity: '0', price: '0.00', max_purchase_quantity: 0 }, true, false, true],
  [{ quantity: 2, price: 10, max_purchase_quantity: 0 }, false, true, false],
  [{}, false, true, false],
])('an option with %o', async (option, ...expected) => {
  const store = await startCartStore()
  const product = bottle('x', option)
  expect([
    store.isOutOfStock(product),
    store.isForSale(product),
    store.shouldCallForAvailability(product),
  ]).toEqual(expected)
})
