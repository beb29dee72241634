// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../stand-ins/fake-clock'
import { SeededRandom } from '../../stand-ins/seeded-random'
import type { AddToCartRequest } from '../bridge/cart-calls'
import { call, register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { sameContent } from '../tools/same-content'
import { CartStore } from './cart-store'

const clock = new FakeClock()
// A busy machine needs more than the usual time.
vi.setConfig({ testTimeout: 30_000 })
afterAll(() => void vi.unstubAllGlobals())

const bottle = (name: string): ProductRecord => ({
  id: name,
  option: { option_id: name, merchant_id: 'store' },
})

let chance: SeededRandom
/** The cart of the simulated cart service. It changes with a delay after each tap on "+" or "−". */
let cart: Map<string, number>
/**
 * The stock is unlimited until the last test sets it. Nothing resets it, so a test that needs an
 * unlimited stock must run before that one.
 */
let stock = Number.POSITIVE_INFINITY
/**
 * Changes take effect in the order of their requests, however the random delays fall. If a tap at
 * 1000 ms is planned for 1380, a tap at 1100 with a delay of 50 also waits until 1380, not 1150.
 */
let latestPlannedChangeTime = 0
const products = () => [...cart].map(([name, quantity]) => ({ ...bottle(name), quantity }))
register('Cart_dispatchAction', async ({ action_name, action_params }) => {
  if (action_name === 'GET_CART_CONTENT') return { products: products() }
  const { product, quantity = 0 } = action_params as AddToCartRequest
  latestPlannedChangeTime = Math.max(latestPlannedChangeTime, clock.now + chance.decimalBelow(400))
  await new Promise(resolve => setTimeout(resolve, latestPlannedChangeTime - clock.now))
  // A refused change ends without an error and without an announcement, so the store can only
  // notice that the quantity stays as it was.
  if (quantity > stock) return
  cart.set(product.id, quantity)
  call('Cart_cartContentChanged', { products: products() })
})

const cartStore = new CartStore()

/** Makes eight quick taps on "+" and "−". Returns the cart, and the cart that the shopper wants. */
async function tapQuickly(seed: number) {
  chance = new SeededRandom(seed)
  // With 10 bottles each, eight taps can't bring a quantity below 2. So no tap asks for a removal,
  // whose parameters the handler above couldn't read.
  cart = new Map([
    ['red', 10],
    ['white', 10],
  ])
  const wanted = new Map(cart)
  // All seeds share one `CartStore`, so it must first learn of the new cart and get time to forget
  // the previous run.
  call('Cart_cartContentChanged', { products: products() })
  await clock.advance(5_000)
  for (let tap = 0; tap < 8; tap++) {
    const name = chance.pick('red', 'red', 'white')
    const units = chance.pick(1, 1, -1)
    cartStore.increaseQuantityBy(bottle(name), units)
    wanted.set(name, wanted.get(name)! + units)
    await clock.advance(chance.decimalBelow(300))
  }
  await clock.advance(5_000)
  return { cart, wanted }
}

test('quick taps add up in a slow cart', async () => {
  // Collecting the seeds makes a failure list all the runs that went wrong, and each can be
  // repeated with its seed.
  const wrong: number[] = []
  for (let seed = 1; seed <= 300; seed++) {
    const { cart, wanted } = await tapQuickly(seed)
    if (!sameContent([...cart], [...wanted])) wrong.push(seed)
  }
  expect(wrong).toEqual([])
})

test('after the cart has refused some bottles, the next tap counts from the cart’s quantity', async () => {
  // From 10 bottles, only one more fits. A second "+" asks for 12 and is refused, and the store
  // must not keep counting from 12.
  stock = 11
  for (let seed = 1; seed <= 50; seed++) {
    const before = (await tapQuickly(seed)).cart.get('red')!
    cartStore.decreaseQuantity(bottle('red'))
    await clock.advance(5_000)
    expect(cart.get('red')).toBe(before - 1)
  }
})
